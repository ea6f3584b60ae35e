#include "tools/art/ClaySight.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Anywhere = 1e9f;

// The box of a piece in the picture.
void Cover(const Frame& frame, const Solid::Box& box, Vec2& min, Vec2& max) {
    for (int corner = 0; corner < 8; corner++) {
        const Vec3 place = frame.Point({corner & 1 ? box.min.x : box.max.x, corner & 2 ? box.min.y : box.max.y,
                                        corner & 4 ? box.min.z : box.max.z});
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
}

// Two surfaces near each other run into one.
void Offer(ClaySight::Point& point, const ClaySight::Point& other, float melt) {
    if (point.piece < 0) {
        point = other;
        return;
    }
    const float lead = std::clamp(0.5f + 0.5f * (other.z - point.z) / melt, 0.0f, 1.0f);
    const float z = point.z * (1 - lead) + other.z * lead + melt * lead * (1 - lead);
    const Vec3 normal = lead >= 1 ? other.normal : Normalized(Lerp(point.normal, other.normal, lead));
    if (lead > 0.5f) point.piece = other.piece;
    point.z = z;
    point.normal = normal;
}

// Turns a flat piece about its long axis when the viewer would see little more than its edge.
Frame Face(const Frame& frame, float facing) {
    if (facing <= 0) return frame;
    const auto shown = [](const Frame& turned) { return std::abs(Normalized(Cross(turned.x, turned.y)).z); };
    for (int degrees = 0; degrees <= 85; degrees += 5) {
        for (const int side : {1, -1}) {
            const Frame turned = frame * Frame::Yaw(static_cast<float>(side * degrees));
            if (shown(turned) >= facing) return turned;
        }
    }
    return frame;
}

}  // namespace

ClaySight::Rays::Rays(const Frame& frame) : inverse(frame.Inverse()) {
    const Vec3 sight = inverse.Direction({0, 0, -1});
    stretch = sight.Length();
    direction = sight * (1 / stretch);
}

// The ray starts beside the body's origin: far away, single precision loses the surface.
Vec3 ClaySight::Rays::Start(int x, int y, float& skipped) const {
    const Vec3 from = inverse.Point({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f, 0});
    skipped = -Dot(from, direction);
    return from + direction * skipped;
}

ClaySight::ClaySight(const Sculpture::Clay& clay, const Frame& camera, float unit, int margin) {
    std::vector<Frame> frames;
    Vec2 min{1e9f, 1e9f};
    Vec2 max{-1e9f, -1e9f};
    for (const auto& piece : clay.pieces) {
        frames.push_back(Face(camera * clay.frame * piece.frame, piece.facing));
        rays_.emplace_back(frames.back());
        Cover(frames.back(), piece.solid->Around(), min, max);
    }
    if (min.x > max.x) return;
    left = static_cast<int>(std::floor(min.x)) - margin;
    bottom = static_cast<int>(std::floor(min.y)) - margin;
    width = static_cast<int>(std::ceil(max.x)) + margin - left;
    height = static_cast<int>(std::ceil(max.y)) + margin - bottom;
    points.resize(static_cast<size_t>(width) * height);
    const float melt = std::max(clay.melt * unit, 0.01f);
    for (size_t i = 0; i < frames.size(); i++) Cast(clay.pieces[i], static_cast<int>(i), frames[i], melt);
    Trim(margin);
}

// The boxes around turned pieces are larger than what is seen of them.
void ClaySight::Trim(int margin) {
    int fromX = width, toX = -1, fromY = height, toY = -1;
    for (int y = 0; y < height; y++) {
        const Point* row = &points[static_cast<size_t>(y) * width];
        int first = 0;
        while (first < width && row[first].piece < 0) first++;
        if (first == width) continue;
        int last = width - 1;
        while (row[last].piece < 0) last--;
        fromX = std::min(fromX, first);
        toX = std::max(toX, last);
        fromY = std::min(fromY, y);
        toY = y;
    }
    if (toX < 0) {
        points.clear();
        width = height = 0;
        return;
    }
    fromX -= margin;
    fromY -= margin;
    const int newWidth = toX + margin + 1 - fromX;
    const int newHeight = toY + margin + 1 - fromY;
    std::vector<Point> trimmed(static_cast<size_t>(newWidth) * newHeight);
    for (int y = margin; y < newHeight - margin; y++) {
        std::copy_n(&points[static_cast<size_t>(y + fromY) * width + fromX + margin], newWidth - 2 * margin,
                    &trimmed[static_cast<size_t>(y) * newWidth + margin]);
    }
    points = std::move(trimmed);
    left += fromX;
    bottom += fromY;
    width = newWidth;
    height = newHeight;
}

void ClaySight::Cast(const Sculpture::Piece& piece, int index, const Frame& frame, float melt) {
    Vec2 min{1e9f, 1e9f};
    Vec2 max{-1e9f, -1e9f};
    Cover(frame, piece.solid->Around(), min, max);
    const Rays rays = rays_[index];
    const int fromX = std::max(left, static_cast<int>(std::floor(min.x)));
    const int toX = std::min(left + width - 1, static_cast<int>(std::ceil(max.x)));
    const int fromY = std::max(bottom, static_cast<int>(std::floor(min.y)));
    const int toY = std::min(bottom + height - 1, static_cast<int>(std::ceil(max.y)));
    for (int y = fromY; y <= toY; y++) {
        Point* row = &points[static_cast<size_t>(y - bottom) * width] - left;
        for (int x = fromX; x <= toX; x++) {
            float skipped;
            const Vec3 from = rays.Start(x, y, skipped);
            const float most = row[x].piece >= 0 ? (melt - row[x].z) * rays.stretch - skipped : Anywhere;
            const auto hit = piece.solid->Meet(from, rays.direction, most);
            if (!hit) continue;
            const float z = -(hit->distance + skipped) / rays.stretch;
            const Vec3 normal = Normalized(
                {Dot(rays.inverse.x, hit->normal), Dot(rays.inverse.y, hit->normal), Dot(rays.inverse.z, hit->normal)});
            Offer(row[x], {z, normal, index}, melt);
        }
    }
}

float ClaySight::MeanDepth() const {
    double sum = 0;
    int count = 0;
    for (const Point& point : points) {
        if (point.piece < 0) continue;
        sum += point.z;
        count++;
    }
    return count ? static_cast<float>(sum / count) : 0;
}

void ClaySight::HideInside(const ClaySight& root, const Sculpture::Clay& own, float unit) {
    const float overlap = own.hasHem ? 0 : unit;  // so that no gap opens
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            Point& point = points[static_cast<size_t>(y) * width + x];
            if (point.piece < 0) continue;
            const Point* behind = root.Find(x + left, y + bottom);
            if (!behind) continue;
            const float gap = point.z - behind->z;
            if (gap < -overlap) {
                point.piece = -1;
            } else if (own.isFused && gap < 4 * unit) {  // the light runs on from one to the other
                point.normal = Normalized(Lerp(behind->normal, point.normal, 0.5f + gap / (8 * unit)));
            }
        }
    }
}

void ClaySight::DropCrumbs() {
    constexpr size_t Crumbs = 40;  // at least so many would make the largest patch
    std::vector<int> patch;        // the places of all, one after the other
    std::vector<size_t> ends;      // of each in there
    std::vector<bool> isFound(points.size());
    size_t largest = 0;
    for (size_t start = 0; start < points.size(); start++) {
        if (points[start].piece < 0 || isFound[start]) continue;
        const size_t begin = patch.size();
        patch.push_back(static_cast<int>(start));
        isFound[start] = true;
        for (size_t i = begin; i < patch.size(); i++) {
            const int x = patch[i] % width, y = patch[i] / width;
            for (int ny = std::max(y - 1, 0); ny <= std::min(y + 1, height - 1); ny++) {
                for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, width - 1); nx++) {
                    const int next = ny * width + nx;
                    if (points[next].piece < 0 || isFound[next]) continue;
                    isFound[next] = true;
                    patch.push_back(next);
                }
            }
        }
        ends.push_back(patch.size());
        largest = std::max(largest, patch.size() - begin);
    }
    size_t begin = 0;
    for (const size_t end : ends) {
        if ((end - begin) * Crumbs < largest) {
            for (size_t i = begin; i < end; i++) points[patch[i]] = {};
        }
        begin = end;
    }
}

Sculpture::Place ClaySight::PlaceAt(const Sculpture::Clay& clay, int x, int y) const {
    const int index = At(x, y).piece;
    const auto& piece = clay.pieces[index];
    const Rays& rays = rays_[index];
    float skipped;
    const Vec3 from = rays.Start(x + left, y + bottom, skipped);
    const auto hit = piece.solid->Meet(from, rays.direction, Anywhere);
    if (!hit) return {};
    return {hit->own, piece.frame.Point(from + rays.direction * hit->distance),
            Normalized(piece.frame.Direction(hit->normal))};
}
