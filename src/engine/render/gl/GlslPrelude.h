/*
 * Holds the GLSL text that frames a shader pass. The vertex main puts a corner through the
 * instance's pose, lets Displace move it in world space and only then projects it. Normals go
 * through the cross products of the pose's axes, which stays right under uneven scale and, unlike
 * an inverse, needs no division by the determinant. The fragment main calls the pass's Shade,
 * which can build on Surface, Illuminate and Depth. Displace and Shade therefore have to be
 * defined ahead of the two mains.
 */
#pragma once
// What stands before and behind the text of every shader pass. A uniform that a pass declares itself (float, vec2 to
// vec4, mat4 or sampler2D) gets the material's value of its name.

namespace engine::Glsl {

// The text opens directly with #version, since GLSL allows only white space and comments before
// that directive; this block has to come first.
inline constexpr const char* Both = R"(#version 330 core
uniform float Seconds;  // of game time
uniform vec3 Eye;
)";

// A pass's Vertex stands before this.
inline constexpr const char* VertexMain = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec3 normal;
layout(location = 4) in float textureIndex;
layout(location = 5) in mat4 pose;
layout(location = 9) in vec4 instanceTint;
uniform mat4 ViewProjection;
out vec3 LocalPosition, WorldPosition, WorldNormal;
out vec2 Uv;
out vec4 Tint;
flat out int TextureIndex;
invariant gl_Position;  // one pass may be drawn on the very surface of another
void main() {
  vec3 x = pose[0].xyz, y = pose[1].xyz, z = pose[2].xyz;
  vec3 turned = mat3(cross(y, z), cross(z, x), cross(x, y)) * normal;
  WorldNormal = turned / max(length(turned), 1e-20) * (dot(cross(x, y), z) < 0 ? -1 : 1);
  WorldPosition = Displace((pose * vec4(position, 1)).xyz, WorldNormal);
  LocalPosition = position;
  Uv = uv;
  Tint = tint * instanceTint;
  TextureIndex = int(textureIndex);
  gl_Position = ViewProjection * vec4(WorldPosition, 1);
})";
// VertexMain calls Displace for each vertex, so a pass without one of its own needs this, or the
// shader does not compile.
inline constexpr const char* NoDisplacement = "vec3 Displace(vec3 position, vec3 normal) { return position; }";

// What a pass's Fragment can use. The constants LightCount and TextureCount (GlProgram::Variant) stand before it.
inline constexpr const char* Fragment = R"(
in vec3 LocalPosition;  // in the mesh, or on the canvas
in vec3 WorldPosition, WorldNormal;
in vec2 Uv;
in vec4 Tint;  // the vertex's colour times the renderer's
flat in int TextureIndex;
uniform sampler2D _MainTex;
uniform vec4 _Color, _Tiling_Offset;
uniform vec2 TargetSize;  // gl_FragCoord.xy / TargetSize runs from 0 to 1
uniform vec4 DepthPlane, Sky, Ground, LightPlaces[8], LightColors[8];

vec4 Surface() {
  if (TextureCount == 0) return Tint * _Color;
  return texture(_MainTex, Uv * _Tiling_Offset.xy + _Tiling_Offset.zw) * Tint * _Color;
}

// 0 on the camera's near plane and 1 on its far one.
float Depth() { return dot(DepthPlane, vec4(WorldPosition, 1)); }

vec3 Illuminate(vec3 color, float gloss) {
  vec3 normal = normalize(WorldNormal), toEye = normalize(Eye - WorldPosition);
  vec3 lit = color * mix(Ground.rgb, Sky.rgb, normal.y * 0.5 + 0.5);
  for (int i = 0; i < LightCount; ++i) {
    vec4 place = LightPlaces[i];
    vec3 toLight = place.w > 0 ? place.xyz - WorldPosition : place.xyz;
    float reach = place.w > 0 ? max(1 - length(toLight) / place.w, 0) : 1;
    toLight = normalize(toLight);
    float shine = pow(max(dot(normal, normalize(toLight + toEye)), 0), 8 + gloss * 80) * gloss;
    lit += (color + shine) * LightColors[i].rgb * max(dot(normal, toLight), 0) * reach * reach;
  }
  return lit;
}
)";

inline constexpr const char* FragmentMain = R"(
layout(location = 0) out vec4 firstTarget;
layout(location = 1) out vec4 secondTarget;
void main() {
  firstTarget = Shade();
  firstTarget.a = clamp(firstTarget.a, 0, 1);
  secondTarget = vec4(vec3(Depth()), firstTarget.a);
})";

}  // namespace engine::Glsl
