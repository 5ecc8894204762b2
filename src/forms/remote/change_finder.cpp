#include "forms/remote/change_finder.h"

#include <algorithm>
#include <functional>
#include <span>

namespace {

struct Unit {
    int bitsPerPixel, bytes, pixels;
};
constexpr Unit units[] = {{1, 1, 8}, {4, 1, 2}, {8, 2, 2}, {16, 4, 2}, {24, 3, 1}, {32, 8, 2}};

bool isChanged(char byte) { return byte != 0; }

} // namespace

std::optional<QRect> changeIn(const Bitmap &bitmap) {
    const Unit *const unit = std::ranges::find(units, bitmap.bitsPerPixel, &Unit::bitsPerPixel);
    if (unit == std::end(units))
        return std::nullopt;
    // A row of odd width ends within its last unit.
    const qsizetype used = (qsizetype(bitmap.width) * bitmap.bitsPerPixel + 7) / 8;
    const auto row = [&](int number) {
        return std::span(bitmap.rows.constData() + number * bitmap.rowSize(), size_t(used));
    };
    const auto isRowChanged = [&](int number) { return std::ranges::any_of(row(number), isChanged); };

    int top = 0, bottom = bitmap.height - 1;
    while (top <= bottom && !isRowChanged(top))
        ++top;
    if (top > bottom)
        return std::nullopt;
    while (!isRowChanged(bottom))
        --bottom;
    qsizetype from = used, behind = 0; // in bytes; each row is searched outside of what the others had
    for (int number = top; number <= bottom; ++number) {
        const auto bytes = row(number);
        from = std::find_if(bytes.begin(), bytes.begin() + from, isChanged) - bytes.begin();
        behind = bytes.rend() - std::find_if(bytes.rbegin(), bytes.rend() - behind, isChanged);
    }
    const int left = int(from / unit->bytes) * unit->pixels,
              right = int((behind - 1) / unit->bytes + 1) * unit->pixels - 1;
    return QRect(QPoint(left, top), QPoint(std::min(right, bitmap.width - 1), bottom));
}

Bitmap difference(const Bitmap &before, const Bitmap &now) {
    Bitmap changes = now;
    std::ranges::transform(now.rows, before.rows, changes.rows.begin(), std::bit_xor());
    return changes;
}
