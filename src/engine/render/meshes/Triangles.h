#pragma once
#include <vector>

#include "engine/base/math/Color.h"
#include "engine/base/math/Shapes.h"

namespace engine {

struct Vertex {
  Vector3 Position;
  Vector2 Uv;
  Color Tint = Color::White;
  Vector3 Normal = Vector3::Back;
  float TextureIndex = 0;  // among the textures of its draw call; the frame sets it
};

// Three indices make a triangle, whose front is the side from which they run clockwise.
struct Triangles {
  std::vector<Vertex> Vertices;
  std::vector<uint32_t> Indices;

  // In order around it, such as bottom left, top left, top right, bottom right.
  void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
  // In the plane z = 0.
  void AddRect(Rect area, Rect uv, Color tint);
  void Append(const Triangles& other);
  // The least box around the vertices.
  Bounds Extent() const;
  bool IsEmpty() const { return Indices.empty(); }
  // Keeps the memory.
  void Clear();
};

// Triangles that a device keeps from frame to frame.
struct Geometry : Triangles {
  uint64_t Stamp = NewStamp();  // take a new one with each change

  static uint64_t NewStamp();
};

}  // namespace engine
