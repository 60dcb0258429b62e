/*
 * Builds effect components from prefab text and captures what they draw. Make registers the text
 * as content, loads it and instantiates it. Draw then passes the renderer a Picture that is both
 * the queue and the triangle buffer, so the result can be measured once the call returns.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/renderers/DrawQueue.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Instantiate.h"
#include "support/EngineTest.h"

class EffectsTest : public EngineTest {
 protected:
  // What a renderer shows to a camera that looks forward from (0, 0, -10).
  struct Picture : engine::DrawQueue, engine::Triangles {
    engine::Ref<engine::Camera> Eye;
    std::vector<engine::Matrix4> MeshPoses;

    const engine::Camera& GetCamera() const override { return *Eye; }
    void AddMesh(const engine::Mesh&, int, const engine::Material&, const engine::Matrix4& pose,
                 engine::Color) override {
      MeshPoses.push_back(pose);
    }
    // Returning the picture itself gathers the triangles of all materials in one buffer.
    engine::Triangles& AddTriangles(const engine::Material&, const engine::Texture*) override { return *this; }

    engine::Bounds Extent() const {
      // Starting at the first vertex keeps the origin out of the result; at() throws if nothing
      // was drawn.
      engine::Bounds extent{Vertices.at(0).Position, {}};
      for (const engine::Vertex& vertex : Vertices) extent.Encapsulate(vertex.Position);
      return extent;
    }
  };

  // Also checks that all of it lies within the renderer's bounds and faces the camera or upwards.
  static Picture Draw(engine::Renderer& renderer) {
    Picture picture;
    picture.Eye = engine::SceneObject::Create("Eye")->AddComponent<engine::Camera>();
    picture.Eye->GetTransform().SetPosition({0, 0, -10});
    renderer.Draw(picture);
    // The picture outlives its eye, so GetCamera must not be called on what Draw returns.
    picture.Eye->Owner().DestroyNow();

    engine::Bounds bounds = renderer.WorldBounds();
    bounds.Size += engine::Vector3::One * 1e-4f;
    for (const engine::Vertex& vertex : picture.Vertices) EXPECT_TRUE(bounds.Contains(vertex.Position));
    for (size_t i = 0; i < picture.Indices.size(); i += 3) {
      const auto corner = [&](size_t n) { return picture.Vertices[picture.Indices[i + n]].Position; };
      // The normal may point to -z, +y or between; a triangle without area gives 0 and passes.
      EXPECT_GE(Dot(Cross(corner(1) - corner(0), corner(2) - corner(0)), {0, 1, -1}), 0);
    }
    return picture;
  }

  // `rest` are further entries of the object.
  template <class T>
  engine::Ref<T> Make(const std::string& fields, const std::string& rest = "") {
    // The counter gives each prefab its own address, so one test can make several.
    const std::string address = engine::Format("Effect{0}.prefab", ++made_);
    Sandbox::AddContent(
        {{address, "{Components: [{" + engine::TypeOf<T>().Name + ": {" + fields + "}}], " + rest + "}"}});
    return engine::Instantiate(engine::Assets::Load<T>(address));
  }

 private:
  int made_ = 0;
};
