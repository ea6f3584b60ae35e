/*
 * Casts one ray per pixel, four at a time, at each piece of a clay and keeps the depth, normal and
 * piece it finds. The constructor boxes all pieces, casts them one after another into shared
 * buffers, where Offer blends each hit with what is stored, and trims the result. HideInside and
 * DropCrumbs then erase pixels by setting their depth to Nowhere, while Crop only moves the
 * sight's borders. Normals and pieces mean something only where a depth is set.
 */
#include "tools/art/ClaySight.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Anywhere = 1e9f;

// The box of a piece in the picture.
void Cover(const Frame& frame, const Solid::Box& box, Vec2& min, Vec2& max) {
    // Only widens min and max, so callers start them at 1e9 and -1e9 and can gather several boxes.
    // Once turned, any of the eight corners can be outermost.
    for (int corner = 0; corner < 8; corner++) {
        const Vec3 place = frame.Point({corner & 1 ? box.min.x : box.max.x, corner & 2 ? box.min.y : box.max.y,
                                        corner & 4 ? box.min.z : box.max.z});
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
}

// Turns a flat piece about its long axis when the viewer would see little more than its edge.
Frame Face(const Frame& frame, float facing) {
    if (facing <= 0) return frame;
    const auto shown = [](const Frame& turned) { return std::abs(Normalized(Cross(turned.x, turned.y)).z); };
    // The smallest turn that shows enough wins, beginning with none. `shown` is 1 face on and 0 on
    // edge: an upright piece exactly on edge with a facing of 0.6 ends at 40 degrees, as the sine
    // of 35 is 0.57 and that of 40 is 0.64.
    for (int degrees = 0; degrees <= 85; degrees += 5) {
        for (const int side : {1, -1}) {
            const Frame turned = frame * Frame::Yaw(static_cast<float>(side * degrees));
            if (shown(turned) >= facing) return turned;
        }
    }
    return frame;
}

}  // namespace

ClaySight::Sight::Sight(const Frame& frame) : inverse(frame.Inverse()) {
    const Vec3 sight = inverse.Direction({0, 0, -1});
    // How far a ray runs in the piece's own terms for one pixel of depth; Cast divides by it to
    // get back to pixels.
    stretch = sight.Length();
    direction = sight * (1 / stretch);
}

// The ray starts beside the body's origin: far away, single precision loses the surface.
FourVec3 ClaySight::Sight::Start(int x, int y, Four& skipped) const {
    const Four across = Ahead + (static_cast<float>(x) + 0.5f);
    const float up = static_cast<float>(y) + 0.5f;
    const FourVec3 from = inverse.x * across + inverse.y * up + inverse.z * 0 + inverse.origin;
    // Moves the start to where the ray passes closest to the origin. Adding `skipped` to a
    // distance from there counts it from depth 0 of the picture again.
    skipped = -Dot(from, direction);
    return from + direction * skipped;
}

// Along a row, the square of a ray's distance from the globe's centre is a parabola.
void ClaySight::Sight::Narrow(const Solid::Globe& globe, int y, int& fromX, int& toX) const {
    constexpr float Slack = 1.02f;
    constexpr int More = 2;
    const Vec3 start = inverse.Point({0.5f, static_cast<float>(y) + 0.5f, 0}) - globe.center;
    // Without their part along the ray, these are the offset from the centre at x = 0 and its
    // change per pixel. The row is inside where a * x * x + 2 * b * x + c is at most 0, so the two
    // roots bound it.
    const Vec3 from = start - direction * Dot(start, direction),
               step = inverse.x - direction * Dot(inverse.x, direction);
    const float a = Dot(step, step), b = Dot(from, step), c = Dot(from, from) - globe.radius * globe.radius * Slack;
    const float inside = b * b - a * c;
    if (inside < 0) {
        toX = fromX - 1;
        return;
    }
    const float half = std::sqrt(inside);
    fromX = std::max(fromX, static_cast<int>(std::floor((-b - half) / a)) - More);
    toX = std::min(toX, static_cast<int>(std::ceil((-b + half) / a)) + More);
}

ClaySight::ClaySight(const Sculpture::Clay& clay, const Frame& camera, float unit, int margin) {
    std::vector<Frame> frames;
    Vec2 min{1e9f, 1e9f};
    Vec2 max{-1e9f, -1e9f};
    for (const auto& piece : clay.pieces) {
        frames.push_back(Face(camera * clay.frame * piece.frame, piece.facing));
        sights_.emplace_back(frames.back());
        Cover(frames.back(), piece.solid->Around(), min, max);
    }
    if (min.x > max.x) return;
    left = static_cast<int>(std::floor(min.x)) - margin;
    bottom = static_cast<int>(std::floor(min.y)) - margin;
    width = static_cast<int>(std::ceil(max.x)) + margin - left;
    height = static_cast<int>(std::ceil(max.y)) + margin - bottom;
    // One column and row more than the box, as the margin around a hit at the rounded-up edge
    // reaches index `width`. From 0.2 to 9.5 with a margin of 2, left is -2 and width 14; pixel 10
    // has index 12 and its margin ends at 14. `Together` more leaves room for loads of four at the
    // very end.
    stride_ = static_cast<size_t>(width) + 1;
    const size_t size = stride_ * (height + 1) + Together;
    depths_.resize(size, Nowhere);
    for (auto* normals : {&normals_.x, &normals_.y, &normals_.z})
        *normals = std::make_unique_for_overwrite<float[]>(size);
    pieces_ = std::make_unique_for_overwrite<int32_t[]>(size);
    // Offer divides by this, so it must not be zero.
    const float melt = std::max(clay.melt * unit, 0.01f);
    for (size_t i = 0; i < frames.size(); i++) Cast(clay.pieces[i], static_cast<int>(i), frames[i], melt);
    Trim(margin);
}

// The boxes around turned pieces are larger than what is seen of them.
void ClaySight::Trim(int margin) {
    int fromX = width, toX = -1, fromY = height, toY = -1;
    for (int y = 0; y < height; y++) {
        const float* row = DepthsOf(y);
        int first = 0;
        while (first < width && row[first] == Nowhere) first++;
        if (first == width) continue;
        int last = width - 1;
        while (row[last] == Nowhere) last--;
        fromX = std::min(fromX, first);
        toX = std::max(toX, last);
        fromY = std::min(fromY, y);
        toY = y;
    }
    if (toX < 0) {
        width = height = 0;
        return;
    }
    // Nothing is copied: the rows keep their stride and only the corner moves. It has to be worked
    // out before left and bottom change.
    corner_ = IndexOf(fromX - margin, fromY - margin);
    left += fromX - margin;
    bottom += fromY - margin;
    width = toX - fromX + 1 + 2 * margin;
    height = toY - fromY + 1 + 2 * margin;
}

void ClaySight::Cast(const Sculpture::Piece& piece, int index, const Frame& frame, float melt) {
    Vec2 min{1e9f, 1e9f};
    Vec2 max{-1e9f, -1e9f};
    Cover(frame, piece.solid->Around(), min, max);
    const Sight& sight = sights_[index];
    const int leftmost = std::max(left, static_cast<int>(std::floor(min.x)));
    const int rightmost = std::min(left + width - 1, static_cast<int>(std::ceil(max.x)));
    const int fromY = std::max(bottom, static_cast<int>(std::floor(min.y)));
    const int toY = std::min(bottom + height - 1, static_cast<int>(std::ceil(max.y)));
    const Solid::Globe globe = piece.solid->GlobeAround();
    const float nearest = Dot(globe.center, sight.direction) - globe.radius * 1.01f;  // of all distances
    for (int y = fromY; y <= toY; y++) {
        int fromX = leftmost, toX = rightmost;
        sight.Narrow(globe, y, fromX, toX);
        for (int x = fromX; x <= toX; x += Together) {
            const size_t at = IndexOf(x - left, y - bottom);
            Four skipped;
            const FourVec3 from = sight.Start(x, y, skipped);
            // The farthest a hit may lie and still count: more than `melt` behind the stored depth
            // it changes nothing. With a depth of 5, a melt of 1 and a stretch of 0.5 this is -2 -
            // skipped, which line by line below turns back into a depth of 4.
            const Four most = (melt - LoadFour<Four>(&depths_[at])) * sight.stretch - skipped;
            if (!IsAny(most >= nearest)) continue;
            Solid::Hits hits = piece.solid->Meet({from, sight.direction, most});
            // The last four can reach past the end of the range, where the buffer may already hold
            // the next row.
            hits.isHit &= Ahead <= static_cast<float>(toX - x);
            if (!IsAny(hits.isHit)) continue;
            hits.distance = -(hits.distance + skipped) / sight.stretch;
            // Normals go through the transposed inverse, so that they stay upright on the surface
            // when the frame stretches unevenly.
            hits.normal = Normalized(FourVec3{Dot(hits.normal, sight.inverse.x), Dot(hits.normal, sight.inverse.y),
                                              Dot(hits.normal, sight.inverse.z)});
            Offer(at, hits, index, melt);
        }
    }
}

// Two surfaces near each other run into one. The distances of the hits are depths here.
void ClaySight::Offer(size_t index, const Solid::Hits& hits, int piece, float melt) {
    const Four depth = LoadFour<Four>(&depths_[index]);
    // From 0, where the new surface lies `melt` behind, to 1, where it lies as far in front. Two
    // depths of 10 with a melt of 2 give 0.5 and mix to 10 + 2 * 0.25 = 10.5, so the seam swells a
    // little. Over an empty pixel it is 1 and the hit is taken as it is.
    const Four lead = Clamp(0.5f + 0.5f * (hits.distance - depth) / melt, 0.0f, 1.0f);
    const Four mixed = depth * (1 - lead) + hits.distance * lead + melt * lead * (1 - lead);
    const FourVec3 before = normals_.FourAt(index);
    FourVec3 normal = hits.normal;
    // Pixels with a lead of 1 must stay out of the blend: their former normal may never have been
    // written.
    if (const FourInts isMixed = hits.isHit & (lead < 1); IsAny(isMixed)) {
        normal = Choose(isMixed, Normalized(before + (hits.normal - before) * lead), normal);
    }
    normal = Choose(hits.isHit, normal, before);
    StoreFour(&depths_[index], hits.isHit ? mixed : depth);
    StoreFour(&normals_.x[index], normal.x);
    StoreFour(&normals_.y[index], normal.y);
    StoreFour(&normals_.z[index], normal.z);
    const FourInts pieces = LoadFour<FourInts>(&pieces_[index]);
    StoreFour(&pieces_[index], (hits.isHit & (lead > 0.5f)) ? FourInts{} + piece : pieces);
}

float ClaySight::MeanDepth() const {
    double sum = 0;
    int count = 0;
    for (int y = 0; y < height; y++) {
        const float* row = DepthsOf(y);
        for (int x = 0; x < width; x++) {
            if (row[x] == Nowhere) continue;
            sum += row[x];
            count++;
        }
    }
    return count ? static_cast<float>(sum / count) : 0;
}

void ClaySight::HideInside(const ClaySight& root, const Sculpture::Clay& own, float unit) {
    const float overlap = own.hasHem ? 0 : unit;  // so that no gap opens
    const int fromX = std::max(left, root.left) - left, toX = std::min(left + width, root.left + root.width) - left;
    const int fromY = std::max(bottom, root.bottom), toY = std::min(bottom + height, root.bottom + root.height);
    for (int y = fromY - bottom; y < toY - bottom; y++) {
        for (int x = fromX; x < toX; x++) {
            const size_t at = IndexOf(x, y), behind = root.IndexOf(x + left - root.left, y + bottom - root.bottom);
            if (depths_[at] == Nowhere || root.depths_[behind] == Nowhere) continue;
            const float gap = depths_[at] - root.depths_[behind];
            if (gap < -overlap) {
                depths_[at] = Nowhere;
            } else if (own.isFused && gap < 4 * unit) {  // the light runs on from one to the other
                // At a gap of 0 both normals count half, at 2 units the clay's own counts 0.75,
                // and at 4 the root's has faded out.
                normals_.Set(at, Normalized(Lerp(root.normals_.At(behind), normals_.At(at), 0.5f + gap / (8 * unit))));
            }
        }
    }
}

void ClaySight::DropCrumbs() {
    constexpr size_t Crumbs = 40;  // at least so many would make the largest patch
    std::vector<size_t> patch;     // the places of all, one after the other
    std::vector<size_t> ends;      // of each in there
    std::vector<bool> isFound(depths_.size());
    size_t largest = 0;
    for (int startY = 0; startY < height; startY++) {
        for (int startX = 0; startX < width; startX++) {
            const size_t start = IndexOf(startX, startY);
            if (depths_[start] == Nowhere || isFound[start]) continue;
            const size_t begin = patch.size();
            patch.push_back(start);
            isFound[start] = true;
            // `patch` is also the queue: the loop goes on while neighbours, diagonal ones
            // included, are still being added.
            for (size_t i = begin; i < patch.size(); i++) {  // nothing is seen on the sight's rim
                for (const size_t row : {patch[i] - stride_, patch[i], patch[i] + stride_}) {
                    for (size_t next = row - 1; next <= row + 1; next++) {
                        if (depths_[next] == Nowhere || isFound[next]) continue;
                        isFound[next] = true;
                        patch.push_back(next);
                    }
                }
            }
            ends.push_back(patch.size());
            largest = std::max(largest, patch.size() - begin);
        }
    }
    size_t begin = 0;
    for (const size_t end : ends) {
        // The largest patch is known only now. If it has 400 pixels, one of 9 goes and one of 10
        // stays.
        if ((end - begin) * Crumbs < largest) {
            for (size_t i = begin; i < end; i++) depths_[patch[i]] = Nowhere;
        }
        begin = end;
    }
}

void ClaySight::Crop(const Bounds& box) {
    const int fromX = std::max(left, static_cast<int>(box.min.x));
    const int fromY = std::max(bottom, static_cast<int>(box.min.y));
    const int toX = std::min(left + width, static_cast<int>(box.max.x));
    const int toY = std::min(bottom + height, static_cast<int>(box.max.y));
    if (fromX >= toX || fromY >= toY) {
        width = height = 0;
        return;
    }
    // Needs the old left and bottom. What is cut off stays in the buffer, and seen pixels may now
    // lie on the rim.
    corner_ = IndexOf(fromX - left, fromY - bottom);
    left = fromX;
    bottom = fromY;
    width = toX - fromX;
    height = toY - fromY;
}

void ClaySight::FindPlaces(const Sculpture::Clay& clay, int x, int y, FourInts isSeen, Sculpture::Place* places) const {
    const FourInts pieces = LoadFour<FourInts>(&pieces_[IndexOf(x, y)]);
    // Each round handles all pixels of one piece together and strikes them off. Those without
    // markings or a hit leave `places` as the caller filled it.
    for (int first = 0; first < Together; first++) {
        if (!isSeen[first]) continue;
        const int index = pieces[first];
        const FourInts isOfPiece = isSeen & (pieces == index);  // most often all of them
        isSeen &= ~isOfPiece;
        const auto& piece = clay.pieces[index];
        if (piece.markings.empty() && clay.markings.empty()) continue;
        const Sight& sight = sights_[index];
        Four skipped;
        const FourVec3 from = sight.Start(x + left, y + bottom, skipped);
        // The buffers don't keep places, so the piece is met again, without a limit. Where pieces
        // melt together this is its own surface, not the blended one.
        const Solid::Hits hits = piece.solid->Meet({from, sight.direction, Four{} + Anywhere, true});
        const FourVec3 at = piece.frame.Point(from + sight.direction * hits.distance);
        const FourVec3 normal = Normalized(piece.frame.Direction(hits.normal));
        for (int i = first; i < Together; i++) {
            if (isOfPiece[i] & hits.isHit[i]) places[i] = {hits.own.At(i), at.At(i), normal.At(i)};
        }
    }
}
