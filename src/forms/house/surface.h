#pragma once

#include "forms/control.h"

#include <QPainter>

// How the earlier product line paints its controls: on whole pixels, with places and lines whose end is no
// longer painted, and with halves that go to the even number.

// The switch between the two looks. It has no setting: the desktop program decides.
namespace MainVar {
inline bool mainSAP = false;
}

// A place on a surface. Right and Bottom lie behind it.
struct Edges {
    int Left = 0, Top = 0, Right = 0, Bottom = 0;

    static Edges of(const QRect &place) {
        return {place.x(), place.y(), place.x() + place.width(), place.y() + place.height()};
    }
    QRect rect() const { return {Left, Top, width(), height()}; }
    int width() const { return Right - Left; }
    int height() const { return Bottom - Top; }

    Edges grown(int by) const { return {Left - by, Top - by, Right + by, Bottom + by}; }
    Edges moved(int x, int y) const { return {Left + x, Top + y, Right + x, Bottom + y}; }
};

void fill(QPainter &Canvas, const Edges &place, const QColor &colour);
void frame(QPainter &Canvas, const Edges &place, const QColor &colour); // a line around it, inside

// Level and upright lines from point to point. The last point is not painted.
void drawLines(QPainter &Canvas, const QColor &colour, std::initializer_list<QPoint> points);

// The system's colours by the names of that time.
inline QColor clBtnFace(const QPalette &palette) { return palette.color(QPalette::Button); }
inline QColor clBtnHighlight(const QPalette &palette) { return palette.color(QPalette::Light); }
inline QColor clBtnShadow(const QPalette &palette) { return palette.color(QPalette::Dark); }
inline QColor clWindowText(const QPalette &palette) { return palette.color(QPalette::WindowText); }

// --- The face of buttons: ten bands of grey

QColor houseGrey(int entry); // 1, the lightest, to 10
void FillBtnRect(QPainter &Canvas, const Edges &Rect);
void FillBtnRectDown(QPainter &Canvas, const Edges &Rect); // with the dark ones on top

// The line that frames such a face.
void drawSunkenBevel(QPainter &Canvas, const Edges &R, const QPalette &palette);
// isHot: the mouse is over it.
void drawButtonBevel(QPainter &Canvas, const Edges &R, const QPalette &palette, bool isDown,
                     bool isHot = false);

// --- Backgrounds

void GradientFillRect(QPainter &Canvas, const Edges &Rect, QRgb BeginClr, QRgb EndClr); // from top to bottom
void DrawTiled(QPainter &DC, const Edges &CR, const QPixmap &Bitmap);
