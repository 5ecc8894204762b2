/*
 * Prepares pictures for buttons: makes their background transparent, scales them and splits strips
 * into a usual and a disabled look. showGlyph builds the strip for a square picture with
 * CreateDisabledGlyph, passes it through ScaleGlyph and only then cuts it in two. Colours come
 * from the application's palette at the time of the call, so a picture made earlier doesn't follow
 * a later change.
 */
#include "forms/controls/glyphs.h"

#include "foundation/main_var.h"

#include <QApplication>
#include <QPainter>
#include <QPalette>
#include <QToolButton>

#include <cmath>

namespace {

constexpr QRgb classicButtonFace = 0xFFF0F0F0, nothing = 0;

QRgb transparentColour(const QImage &glyph) {
    return glyph.hasAlphaChannel() ? nothing : glyph.pixel(0, glyph.height() - 1);
}
// One pixel of difference is allowed because each side is rounded on its own: 32 x 16 at a scale
// of 1.5 and a factor of 1.05 becomes 45 x 22.
bool isStrip(const QImage &glyph) { return std::abs(glyph.width() - 2 * glyph.height()) <= 1; }

// The picture in which each pixel is what the rule makes of it.
template <typename Rule>
QImage changed(const QImage &glyph, Rule &&rule) {
    // In this format each pixel holds its own colour and alpha, so the rule's result can be stored
    // as it is.
    QImage picture = glyph.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            picture.setPixel(x, y, rule(picture.pixel(x, y)));
    return picture;
}

QImage silhouette(const QImage &glyph, const QColor &colour) {
    const QRgb background = transparentColour(glyph), filled = colour.rgba();
    return changed(glyph, [=](QRgb pixel) { return pixel == background ? nothing : filled; });
}

QColor interfaceColour(QPalette::ColorRole role) { return QApplication::palette().color(role); }

// Enlarged sides are divided by the factor and rounded down: 16 at 1.5 and 1.05 gives 22.
// Otherwise the factor doesn't count and the side is rounded up: 16 at 0.9 gives 15.
int scaledSide(int side, double scale, double factor) {
    return scale > 1 ? int(side * scale / factor) : int(std::ceil(side * scale));
}

} // namespace

void ScaleGlyph(QImage &glyph, double factor) {
    if (glyph.isNull())
        return;
    constexpr double usualFactor = 1.05;
    // Read before the change below, which gives the picture an alpha channel: after that the lower
    // left pixel would no longer be asked.
    const QRgb background = transparentColour(glyph), buttonFace = interfaceColour(QPalette::Button).rgba();
    // Before it is scaled: the background would leave a rim around the picture.
    glyph = changed(glyph, [=](QRgb pixel) {
        return pixel == background ? nothing : pixel == classicButtonFace ? buttonFace : pixel;
    });
    if (isStrip(glyph)) { // both halves have the same shape
        // The right half keeps its colours but takes the alpha of the left. Its own background may
        // have another colour, as the one that CreateDisabledGlyph paints, and would otherwise
        // stay opaque.
        const int half = glyph.width() / 2;
        for (int y = 0; y < glyph.height(); ++y)
            for (int x = 0; x < half; ++x)
                glyph.setPixel(x + half, y,
                               (glyph.pixel(x + half, y) & RGB_MASK) | (glyph.pixel(x, y) & ~RGB_MASK));
    }
    const double scale = MainVar::mainPixelsPerInch / 96.0 * MainVar::mainMagnifier;
    if (scale == 1)
        return;
    const double divisor = factor == 0 ? usualFactor : factor;
    const QSize size(scaledSide(glyph.width(), scale, divisor), scaledSide(glyph.height(), scale, divisor));
    glyph = glyph.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QImage ImageListToBitmap(const QList<QImage> &list, int index) {
    if (list.isEmpty())
        return {};
    QImage bitmap(list.front().size(), QImage::Format_RGB32);
    bitmap.fill(interfaceColour(QPalette::Window));
    // Any other index leaves a plain picture in the size of the first one.
    if (index >= 0 && index < list.size())
        QPainter(&bitmap).drawImage(0, 0, list[index]);
    return bitmap;
}

// Engraved: a dark silhouette with a light one behind it.
void CreateDisabledGlyph(QImage &strip, const QImage &glyph) {
    QImage engraving(glyph.size() + QSize(1, 1), QImage::Format_ARGB32);
    engraving.fill(interfaceColour(QPalette::Button));
    QPainter painter(&engraving);
    // The light one goes first, one pixel down and right, so that the dark one covers all but its
    // edge.
    painter.drawImage(1, 1, silhouette(glyph, interfaceColour(QPalette::Light)));
    painter.drawImage(0, 0, silhouette(glyph, interfaceColour(QPalette::Dark)));
    painter.end();
    // The strip must already be twice as wide as the glyph.
    QPainter(&strip).drawImage(glyph.width(), 0, engraving, 0, 0, glyph.width(), glyph.height());
}

void showGlyph(QToolButton &button, const QImage &glyph) {
    QImage strip = glyph;
    if (glyph.width() == glyph.height()) {
        strip = QImage(2 * glyph.width(), glyph.height(), QImage::Format_RGB32);
        strip.fill(interfaceColour(QPalette::Window));
        QPainter(&strip).drawImage(0, 0, glyph);
        CreateDisabledGlyph(strip, glyph);
    }
    ScaleGlyph(strip);
    const int half = strip.width() / 2, shown = isStrip(strip) ? half : strip.width();
    QIcon icon(QPixmap::fromImage(strip.copy(0, 0, shown, strip.height())));
    if (shown == half)
        icon.addPixmap(QPixmap::fromImage(strip.copy(half, 0, half, strip.height())), QIcon::Disabled);
    button.setIcon(icon);
    button.setIconSize({shown, strip.height()});
}

// Starts from the icon as it is now, so a second call, or one after showGlyph, scales it once
// more.
void fitGlyph(QToolButton &button) {
    if (button.icon().isNull())
        return;
    QImage glyph = button.icon().pixmap(button.iconSize()).toImage();
    ScaleGlyph(glyph);
    button.setIcon(QPixmap::fromImage(glyph));
    button.setIconSize(glyph.size());
}
