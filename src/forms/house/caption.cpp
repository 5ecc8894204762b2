/*
 * Lays out and paints a window's caption bar in two looks. For each look one function works out
 * CaptionPlaces from the frame's measures and the width, and another paints from those places and
 * a CaptionState. CaptionPlaces::at finds the button under the mouse from the same places, so a
 * change of layout moves picture and click area together. Right and bottom edges lie one past the
 * last pixel.
 */
#include "forms/house/caption.h"

CaptionButton CaptionPlaces::at(QPoint mouse) const {
    for (size_t number = 0; number < buttons.size(); ++number)
        if (buttons[number].rect().contains(mouse))
            return CaptionButton(number + 1);
    return noButton;
}

// --- The standard look

CaptionPlaces standardCaption(const TRamka &Ramka, int width, bool isSizeable) {
    const int BW = Ramka.iBorderWidth, CH = Ramka.iCaptionHeight;
    CaptionPlaces places;
    Edges &C = places.caption;
    // With a border of 4, a caption of 20 and a width of 400 this is 10, 10, 390, 30 for a
    // sizeable window and 14, 6, 394, 26 for a fixed one; the height is the caption's in both.
    C = isSizeable ? Edges{2 * BW + 2, 2 * BW + 2, width - 2 * BW - 2, CH + 2 * BW + 2}
                   : Edges{3 * BW + 2, BW + 2, width - BW - 2, CH + BW + 2};
    constexpr int aside = 2; // of the closing button, on either side
    const int S = C.height() - 2, right = C.Right - aside;
    // In the sizeable example S is 18 and the closing button spans 370 to 388. Maximise follows at
    // 350 to 368, leaving a gap of 2, and minimise adjoins it at 332 to 350.
    const Edges last = {right - S, C.Top + 2, right, C.Bottom - 2};
    places[closeButton] = last;
    places[maximiseButton] = last.moved(-S - aside, 0);
    places[minimiseButton] = last.moved(-2 * S - aside, 0);
    return places;
}

namespace {

constexpr QColor clBlack(0, 0, 0), clGray(128, 128, 128);

// From corner to corner of a square; the last point is not painted.
void drawSlope(QPainter &Canvas, const QColor &colour, QPoint from, QPoint to) {
    const int step = to.x() < from.x() ? -1 : 1;
    for (; from.x() != to.x() && from.y() < to.y(); from += {step, 1})
        fill(Canvas, {from.x(), from.y(), from.x() + 1, from.y() + 1}, colour);
}

void drawGlyph(QPainter &Canvas, CaptionButton Kind, const Edges &R, const QColor &colour) {
    // 3 on the left and 4 on the right leave equal margins, because R.Right is already outside.
    const int left = R.Left + 3, right = R.Right - 4, top = R.Top + 2, bottom = R.Bottom - 4;
    switch (Kind) {
    case minimiseButton:
        for (const int y : {bottom, bottom - 1})
            drawLines(Canvas, colour, {{right - 1, y}, {left, y}});
        return;
    case maximiseButton:
        drawLines(Canvas, colour, {{left, top}, {right, top}, {right, bottom}, {left, bottom}, {left, top}});
        return drawLines(Canvas, colour, {{left, top + 1}, {right, top + 1}});
    case closeButton:
        // Both diagonals are drawn twice, one pixel apart, to make the strokes thicker.
        for (const int aside : {0, 1}) {
            drawSlope(Canvas, colour, {left + 1 - aside, top + 1}, {right - aside, bottom + 1});
            drawSlope(Canvas, colour, {right - 1 - aside, top + 1}, {left - aside, bottom + 1});
        }
        return;
    case noButton:
        return;
    }
}

} // namespace

void DrawCaptionButton(CaptionButton Kind, QPainter &Canvas, const Edges &R, const QPalette &palette,
                       bool Down, bool Hot, bool IsDisabled) {
    FillBtnRect(Canvas, R);
    drawButtonBevel(Canvas, R, palette, Down, Hot);
    // The sign of a pressed button moves one pixel right and down. The closing button's sign stays
    // black even when disabled.
    drawGlyph(Canvas, Kind, Down ? R.moved(1, 1) : R, IsDisabled && Kind != closeButton ? clGray : clBlack);
}

void paintStandardButtons(QPainter &Canvas, CaptionPlaces places, const CaptionState &state,
                          const QPalette &palette) {
    for (const CaptionButton button : {minimiseButton, maximiseButton, closeButton}) {
        const bool isOn = state.isOn(button), isHot = isOn && state.hot == button;
        // A disabled minimise or maximise button is still drawn, in grey, unless the window is a
        // dialog; a disabled closing button is left out.
        if (isOn || (button != closeButton && !state.isDialog))
            DrawCaptionButton(button, Canvas, places[button], palette, isHot && state.isDown, isHot, !isOn);
    }
}

// --- The SAP look

namespace {

// underBand is the strip below the band that holds the two bevel lines: sapCaption takes it off
// the height and paintSapCaption fills it.
constexpr int aroundIcon = 4, underBand = 3;

struct SapColours {
    // The values need no alpha, since a QColor made from a QRgb is opaque.
    QRgb background, band, upperBevel, lowerBevel, frames, text;
};
constexpr SapColours ofActive = {0x95B1C1, 0x172972, 0x65808E, 0x8DA8BE, 0x5C6AA6, 0xC0C0C0},
                     ofInactive = {0x808080, 0x000000, 0x5B5A54, 0x73736B, 0x808080, 0x808080};

} // namespace

CaptionPlaces sapCaption(const TRamka &Ramka, int width) {
    constexpr int aside = 1, toEnd = 8, between = 4;
    CaptionPlaces places;
    Edges &band = places.caption;
    band = {0, 0, width - 3, Ramka.iCaptionHeight + Ramka.frame() - underBand};
    // With a border of 4, a caption of 20 and a width of 400 the band is 397 by 27 and the squares
    // have sides of 20. The closing one ends at 362, which leaves the band's height free for the
    // slanted end, and 8 more.
    const int B = band.Bottom, side = B - 3 - aroundIcon, right = band.Right - B - toEnd;
    Edges square = {right - side, aroundIcon, right, aroundIcon + side};
    for (const CaptionButton button : {closeButton, maximiseButton, minimiseButton}) {
        places[button] = square.moved(aside, aside);
        square = square.moved(-side - between, 0);
    }
    // Shifted last, since the squares were measured from the unshifted band and have had their own
    // shift.
    band = band.moved(aside, aside);
    return places;
}

void paintSapCaption(QPainter &Canvas, CaptionPlaces places, const CaptionState &state,
                     const QString &title) {
    const SapColours &colours = state.isActive ? ofActive : ofInactive;
    const Edges &band = places.caption;
    const int B = band.height();
    fill(Canvas, {band.Left, band.Top, band.Right, band.Bottom + underBand}, QColor(colours.background));
    fill(Canvas, band, QColor(colours.band));
    // Row 0 loses nothing and each further row one pixel more, up to B - 1.
    for (int row = 0; row < B; ++row) // the end is cut off slantwise
        fill(Canvas, {band.Right - row, band.Top + row, band.Right, band.Top + row + 1},
             QColor(colours.background));
    drawLines(Canvas, QColor(colours.upperBevel), {{band.Left, band.Bottom}, {band.Right, band.Bottom}});
    drawLines(Canvas, QColor(colours.lowerBevel),
              {{band.Left, band.Bottom + 1}, {band.Right, band.Bottom + 1}});

    const int side = B - 2 * aroundIcon;
    const Edges icon = Edges{0, 0, side, side}.moved(band.Left + 5, band.Top + aroundIcon);
    const QColor text(colours.text);
    frame(Canvas, icon, QColor(colours.frames));
    frame(Canvas, icon.grown(-3), text);
    fill(Canvas, {icon.Left + 3, icon.Top + 3, icon.Right - 3, icon.Top + 5}, text);

    constexpr int besideIcon = 8, roomAtEnd = 49, fontSize = 8;
    Canvas.setFont(QFont(QStringLiteral("MS Sans Serif"), fontSize));
    Canvas.setPen(text);
    const Edges room = {band.Left + B + besideIcon, band.Top, band.Right - roomAtEnd, band.Bottom};
    Canvas.drawText(room.rect(), Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine, title);

    for (const CaptionButton button : {minimiseButton, maximiseButton, closeButton}) {
        const Edges &square = places[button];
        // Covers a long title that runs beneath: in the example the text may reach 349, while the
        // minimise square starts at 295. The buttons must therefore be painted after the title.
        fill(Canvas, square, QColor(colours.band));
        // The white frame is the only mark of a button's own state here; isDown and enabled aren't
        // read.
        frame(Canvas, square, state.hot == button ? QColor(Qt::white) : QColor(colours.frames));
        if (button == minimiseButton)
            fill(Canvas, {square.Left + 3, square.Bottom - 4, square.Right - 3, square.Bottom - 2}, text);
        else if (button == maximiseButton)
            frame(Canvas, square.grown(-2), text);
        else
            drawGlyph(Canvas, closeButton, square, text);
    }
}
