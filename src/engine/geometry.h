// Points, colours and transforms. The world's y axis points up; angles are degrees, counter-clockwise.
#pragma once

#include <cmath>

namespace engine {

struct Vec2 {
	float x = 0, y = 0;

	constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
	constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
	constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
	constexpr Vec2 operator*(float k) const { return {x * k, y * k}; }
	constexpr Vec2 operator/(float k) const { return {x / k, y / k}; }
	constexpr Vec2 operator-() const { return {-x, -y}; }
	constexpr Vec2 &operator+=(Vec2 o) { return *this = *this + o; }
	constexpr Vec2 &operator-=(Vec2 o) { return *this = *this - o; }
	constexpr bool operator==(const Vec2 &) const = default;
	constexpr float SquaredLength() const { return x * x + y * y; }
	float Length() const { return std::sqrt(SquaredLength()); }
};

constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

// Red, green, blue and opacity from 0 to 1.
struct Color {
	float r = 1, g = 1, b = 1, a = 1;

	constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
	constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
	constexpr bool operator==(const Color &) const = default;
};

constexpr Color Lerp(Color a, Color b, float t)
{
	return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// A rectangle by its lower left corner and its size.
struct Box {
	Vec2 min, size;

	constexpr Vec2 Max() const { return min + size; }
	constexpr Vec2 Center() const { return min + size * 0.5f; }
	constexpr bool Contains(Vec2 p) const
	{
		return p.x >= min.x && p.y >= min.y && p.x < min.x + size.x && p.y < min.y + size.y;
	}
	constexpr bool operator==(const Box &) const = default;
};

// Maps a point p to x * p.x + y * p.y + origin.
struct Affine {
	Vec2 x{1, 0}, y{0, 1}, origin;

	static Affine From(Vec2 position, float degrees, Vec2 scale)
	{
		if(degrees == 0)
			return {{scale.x, 0}, {0, scale.y}, position};
		const float angle = degrees * 0.017453292519943295f, c = std::cos(angle), s = std::sin(angle);
		return {{c * scale.x, s * scale.x}, {-s * scale.y, c * scale.y}, position};
	}

	constexpr Vec2 Direction(Vec2 v) const { return x * v.x + y * v.y; }
	constexpr Vec2 operator*(Vec2 p) const { return Direction(p) + origin; }
	constexpr Affine operator*(const Affine &o) const { return {Direction(o.x), Direction(o.y), *this * o.origin}; }
	constexpr float Determinant() const { return x.x * y.y - x.y * y.x; }
	// Of a transform flattened to nothing there is no way back: everything maps to its origin.
	constexpr Affine Inverse() const
	{
		const float det = Determinant();
		if(det == 0)
			return {{0, 0}, {0, 0}, {0, 0}};
		const Vec2 ix{y.y / det, -x.y / det}, iy{-y.x / det, x.x / det};
		return {ix, iy, -(ix * origin.x + iy * origin.y)};
	}
};

}
