#pragma once

#include <cstdint>
#include <string>

#include "engine/graphics/Look.h"
#include "engine/graphics/Transform.h"

// A program of the graphics processor.
class Program {
  public:
    Program() = default;
    // For graphics: `body` is a function "vec4 Shade()" in GLSL that gives a pixel, with colours multiplied by alpha.
    // Looks.md says what it finds there.
    static Program ForGraphics(const std::string& body);
    // For passes over a whole picture; the same, without anything that belongs to graphics.
    static Program ForPictures(const std::string& body);
    static void CoverTarget();  // draws with the current one of these
    void Delete();
    explicit operator bool() const { return id_ != 0; }

    // Makes it the current one.
    void Use() const;
    // From the units of the vertices to the target's, which go from -1 to 1.
    void SetPlace(const Transform& place) const;
    void SetLook(const LookSettings& settings, float seconds) const;
    // Any other uniform, by the name that the body gives it.
    void Set(const char* name, float a, float b = 0, float c = 0, float d = 0) const;
    void SetUnit(const char* name, int unit) const;  // of a picture

  private:
    Program(const char* vertexSource, const std::string& fragmentSource);
    uint32_t id_ = 0;
    int place_ = -1;
    int values_ = -1;
    int color_ = -1;
    int seconds_ = -1;
};
