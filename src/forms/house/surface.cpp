/*
 * Paints faces, bevels and backgrounds of the house controls, mostly out of filled rectangles.
 * Frames, lines, bands and gradient stripes end in fill(), which skips places without width or
 * height, so the code above it needs no checks for tiny controls.
 */
#include "forms/house/surface.h"

namespace {

constexpr int bands = 10;

template <typename Colour>
void fillBands(QPainter &Canvas, const Edges &Rect, Colour &&colourOf) {
    int top = Rect.Top;
    for (int band = 1; band <= bands; ++band) {
        // Each edge is reckoned from Rect.Top, so rounding doesn't add up and the last band ends
        // at Rect.Bottom. At a height of 24 the first edges are 2.4, 4.8 and 7.2, rounded to 2, 5
        // and 7.
        const int bottom = Rect.Top + nearestInt(double(band) * Rect.height() / bands);
        fill(Canvas, {Rect.Left, top, Rect.Right, bottom}, colourOf(band));
        top = bottom;
    }
}

void drawBevel(QPainter &Canvas, const Edges &R, const QColor &leftAndTop, const QColor &rightAndBottom) {
    const int right = R.Right - 1, bottom = R.Bottom - 1;
    drawLines(Canvas, leftAndTop, {{R.Left, bottom - 1}, {R.Left, R.Top}, {right, R.Top}});
    // The upper right corner takes this colour. The line aims one pixel left of R because its last
    // point isn't painted.
    drawLines(Canvas, rightAndBottom, {{right, R.Top}, {right, bottom}, {R.Left - 1, bottom}});
}

// The product may not fit an int, hence the 64 bits. The quotient drops its fraction.
int Muldv(int A, int B, int C) { return int(qint64(A) * B / C); }

} // namespace

void fill(QPainter &Canvas, const Edges &place, const QColor &colour) {
    if (place.width() > 0 && place.height() > 0)
        Canvas.fillRect(place.rect(), colour);
}

void frame(QPainter &Canvas, const Edges &place, const QColor &colour) {
    const auto &[Left, Top, Right, Bottom] = place;
    fill(Canvas, {Left, Top, Right, Top + 1}, colour);
    fill(Canvas, {Left, Bottom - 1, Right, Bottom}, colour);
    fill(Canvas, {Left, Top, Left + 1, Bottom}, colour);
    fill(Canvas, {Right - 1, Top, Right, Bottom}, colour);
}

void drawLines(QPainter &Canvas, const QColor &colour, std::initializer_list<QPoint> points) {
    for (const QPoint *from = points.begin(), *to = from + 1; to < points.end(); from = to++) {
        const int x = from->x(), y = from->y(), wide = to->x() - x, high = to->y() - y;
        // Going left or up, the place is shifted by one so that the start is painted and the end
        // isn't: from x 5 to 2 it covers 3 to 5. A slanting pair would come out level.
        if (wide != 0)
            fill(Canvas, wide > 0 ? Edges{x, y, to->x(), y + 1} : Edges{to->x() + 1, y, x + 1, y + 1},
                 colour);
        else
            fill(Canvas, high > 0 ? Edges{x, y, x + 1, to->y()} : Edges{x, to->y() + 1, x + 1, y + 1},
                 colour);
    }
}

QColor houseGrey(int entry) {
    static constexpr int red[bands] = {245, 235, 225, 215, 205, 197, 189, 181, 173, 165}; // green is the same
    constexpr int lessBlue = 15;
    // entry isn't checked and must lie within 1 to 10. Entry 1 gives 245, 245 and 230.
    const int shade = red[entry - 1];
    return {shade, shade, shade - lessBlue};
}

void FillBtnRect(QPainter &Canvas, const Edges &Rect) { fillBands(Canvas, Rect, houseGrey); }

void FillBtnRectDown(QPainter &Canvas, const Edges &Rect) {
    fillBands(Canvas, Rect, [](int band) { return houseGrey(bands + 1 - band); });
}

void drawSunkenBevel(QPainter &Canvas, const Edges &R, const QPalette &palette) {
    drawBevel(Canvas, R, clBtnShadow(palette), clBtnHighlight(palette));
}

void drawButtonBevel(QPainter &Canvas, const Edges &R, const QPalette &palette, bool isDown, bool isHot) {
    if (isDown)
        return drawSunkenBevel(Canvas, R, palette);
    drawBevel(Canvas, R, clBtnHighlight(palette), isHot ? clWindowText(palette) : clBtnShadow(palette));
    if (!isHot)
        return;
    // The text colour has taken the outer line, so the shadow moves one pixel inwards.
    const int right = R.Right - 1, bottom = R.Bottom - 1;
    drawLines(Canvas, clBtnShadow(palette),
              {{right - 1, R.Top + 1}, {right - 1, bottom - 1}, {R.Left, bottom - 1}});
}

void GradientFillRect(QPainter &Canvas, const Edges &Rect, QRgb BeginClr, QRgb EndClr) {
    constexpr int stripes = 256;
    const auto shade = [](int stripe, int begin, int end) {
        // Dividing by 255 lets the last stripe reach the end colour exactly.
        return begin + Muldv(stripe, end - begin, stripes - 1);
    };
    // On low places many stripes are empty: at a height of 100, stripes 0 and 1 have no row and
    // stripe 2 paints the first.
    for (int stripe = 0; stripe < stripes; ++stripe)
        fill(Canvas,
             {Rect.Left, Rect.Top + Muldv(stripe, Rect.height(), stripes), Rect.Right,
              Rect.Top + Muldv(stripe + 1, Rect.height(), stripes)},
             QColor(shade(stripe, qRed(BeginClr), qRed(EndClr)),
                    shade(stripe, qGreen(BeginClr), qGreen(EndClr)),
                    shade(stripe, qBlue(BeginClr), qBlue(EndClr))));
}

void DrawTiled(QPainter &DC, const Edges &CR, const QPixmap &Bitmap) {
    DC.drawTiledPixmap(CR.rect(), Bitmap);
}
