/*
 * Keeps vertex and index buffers for each geometry and draws instances of it. Draw uploads only
 * when the geometry's stamp differs from the one stored with the buffers, while the instances go
 * into one shared buffer that is refilled for every call. EndFrame counts the idle frames that
 * Draw resets.
 */
#include "engine/render/gl/GlGeometry.h"

namespace engine {
namespace {

constexpr int MostIdleFrames = 300;

// The locations are those of Glsl::VertexMain.
template <class Record>
void SetAttribute(GLuint location, int floats, size_t offset) {
  glEnableVertexAttribArray(location);
  glVertexAttribPointer(location, floats, GL_FLOAT, GL_FALSE, sizeof(Record), reinterpret_cast<void*>(offset));
  // A divisor of 1 moves on once per instance, 0 once per vertex.
  glVertexAttribDivisor(location, std::is_same_v<Record, DrawInstance>);
}

template <class T>
void Fill(GLenum kind, GlBuffer& buffer, std::span<const T> items, GLenum usage) {
  glBindBuffer(kind, *buffer);
  glBufferData(kind, items.size_bytes(), items.data(), usage);
}

}  // namespace

void GlGeometry::Upload(Buffers& buffers, const Geometry& geometry, GLenum usage) {
  // The index buffer's binding belongs to the bound vertex array, so Draw binds that before it
  // uploads.
  Fill(GL_ELEMENT_ARRAY_BUFFER, buffers.Indices, std::span(geometry.Indices), usage);
  Fill(GL_ARRAY_BUFFER, buffers.Vertices, std::span(geometry.Vertices), usage);
  // Stamp 0 means that nothing was uploaded yet. The attributes are set only then, since they
  // refer to buffers by name and refilling keeps the names.
  if (std::exchange(buffers.Stamp, geometry.Stamp) != 0) return;

  SetAttribute<Vertex>(0, 3, offsetof(Vertex, Position));
  SetAttribute<Vertex>(1, 2, offsetof(Vertex, Uv));
  SetAttribute<Vertex>(2, 4, offsetof(Vertex, Tint));
  SetAttribute<Vertex>(3, 3, offsetof(Vertex, Normal));
  SetAttribute<Vertex>(4, 1, offsetof(Vertex, TextureIndex));
  glBindBuffer(GL_ARRAY_BUFFER, *instances_);
  // A matrix takes four locations, one per column: column 2 is location 7.
  for (GLuint column = 0; column < 4; ++column) SetAttribute<DrawInstance>(5 + column, 4, column * sizeof(Vector4));
  SetAttribute<DrawInstance>(9, 4, offsetof(DrawInstance, Tint));
}

void GlGeometry::Draw(const DrawCall& call) {
  Buffers& buffers = kept_[call.Geometry];
  buffers.IdleFrames = 0;
  glBindVertexArray(*buffers.Layout);
  if (buffers.Stamp != call.Geometry->Stamp)
    Upload(buffers, *call.Geometry, call.IsFleeting ? GL_STREAM_DRAW : GL_STATIC_DRAW);
  Fill(GL_ARRAY_BUFFER, instances_, call.Instances, GL_STREAM_DRAW);
  // The offset is in bytes: FirstIndex 6 starts at byte 24.
  glDrawElementsInstanced(GL_TRIANGLES, call.IndexCount, GL_UNSIGNED_INT,
                          reinterpret_cast<void*>(call.FirstIndex * sizeof(uint32_t)), call.Instances.size());
}

void GlGeometry::EndFrame() {
  for (auto& [geometry, buffers] : kept_) ++buffers.IdleFrames;
  // The frame of the last draw already counts 1, so buffers go after 300 further frames without a
  // draw.
  std::erase_if(kept_, [](const auto& entry) { return entry.second.IdleFrames > MostIdleFrames; });
}

}  // namespace engine
