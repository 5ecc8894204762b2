/*
 * Paints a push button from the toolkit's style option, in one of two looks that a global switch
 * chooses. Look gathers what both need, and the painters take it by value so that they may shrink
 * and shift its rectangle freely. Face and bevel come first, then caption and glyph, which are
 * placed by what is left of that rectangle.
 */
#include "forms/house/push_button_look.h"

#include "forms/fitting.h"
#include "forms/house/dozir_button.h"
#include "forms/house/surface.h"

namespace {

struct Look {
    // Holds a reference to the option, so it must not outlive the paint call. Without a widget the
    // button counts as a tab stop.
    Look(const QStyleOptionButton &button, const QWidget *widget)
        : button(button), R(Edges::of(button.rect)), isPressed(button.state & QStyle::State_Sunken),
          isEnabled(button.state & QStyle::State_Enabled),
          isTabStop(!widget || widget->focusPolicy() & Qt::TabFocus) {
        if (const auto *own = dynamic_cast<const TDozirButton *>(widget)) {
            hasGlyphOnTop = own->Layout == TDozirButton::blGlyphTop;
            spacing = own->Spacing;
        }
        const QIcon::Mode mode = isEnabled ? QIcon::Normal : QIcon::Disabled;
        if (!button.icon.availableSizes(mode).isEmpty()) // else the toolkit would make one up
            glyph = button.icon.pixmap(button.iconSize, mode);
    }

    const QStyleOptionButton &button;
    Edges R;
    const bool isPressed, isEnabled, isTabStop;
    bool hasGlyphOnTop = false;
    int spacing = 0;
    QPixmap glyph;
};

void paintCaption(QPainter &FCanvas, const Look &look) {
    const QPalette &palette = look.button.palette;
    const auto write = [&](const Edges &place, const QColor &ink) {
        FCanvas.setPen(ink);
        FCanvas.drawText(place.rect(), Qt::AlignCenter | Qt::TextSingleLine | Qt::TextShowMnemonic,
                         look.button.text);
    };
    // A disabled caption looks engraved: the light copy lies one pixel to the right and below, and
    // must be written before the dark one.
    if (!look.isEnabled)
        write(look.R.moved(1, 1), clBtnHighlight(palette));
    write(look.R, look.isEnabled ? palette.color(QPalette::ButtonText) : clBtnShadow(palette));
}

// Where the glyph goes: beside or above the caption, else in the middle.
QPoint placeOfGlyph(const QPainter &FCanvas, const Look &look) {
    // R has already lost the glyph's room at the left or top, so the glyph's full size is
    // subtracted here. On a button from 0 to 100 with a glyph 16 wide, a text 40 wide and a
    // spacing of 4, middle is 58 and the glyph starts at 58 - 20 - 2 - 16 = 20. It ends two pixels
    // before the text at 38.
    const double middle = (look.R.Left + look.R.Right) / 2.0, centre = (look.R.Top + look.R.Bottom) / 2.0;
    const int wide = look.button.iconSize.width(), high = look.button.iconSize.height();
    const QString &caption = look.button.text;
    const QSize text =
        caption.isEmpty() ? QSize(0, 0) : FCanvas.fontMetrics().size(Qt::TextShowMnemonic, caption);
    const int SP = caption.isEmpty() ? 0 : nearestInt(look.spacing / 2.0);
    if (look.hasGlyphOnTop)
        return {nearestInt(middle - wide / 2.0), nearestInt(centre - text.height() / 2.0 - SP - high)};
    return {nearestInt(middle - text.width() / 2.0 - SP - wide), nearestInt(centre - high / 2.0)};
}

void paintStandardLook(QPainter &FCanvas, Look look) {
    Edges &R = look.R;
    const QPalette &palette = look.button.palette;
    const bool isChosen = look.button.features & QStyleOptionButton::DefaultButton ||
                          look.button.state & QStyle::State_HasFocus;
    if (isChosen && look.isTabStop) {
        frame(FCanvas, R, clWindowText(palette));
        R = R.grown(-1);
    }
    FillBtnRect(FCanvas, R);
    drawButtonBevel(FCanvas, R, palette, look.isPressed, look.button.state & QStyle::State_MouseOver);
    if (look.isPressed)
        R = R.moved(1, 1);
    // The room depends on the icon, not on the glyph, so the caption keeps its place when the icon
    // has no picture for the button's state.
    if (!look.button.icon.isNull())
        (look.hasGlyphOnTop ? R.Top : R.Left) +=
            look.hasGlyphOnTop ? look.button.iconSize.height() : look.button.iconSize.width();
    paintCaption(FCanvas, look);
    // On an enabled button a pressed glyph moves by two pixels, one with R and one more here,
    // while the caption moves by one.
    const int further = look.isPressed && look.isEnabled ? 1 : 0;
    FCanvas.drawPixmap(placeOfGlyph(FCanvas, look) + QPoint(further, further), look.glyph);
}

void paintSapLook(QPainter &FCanvas, Look look) {
    constexpr QRgb line = 0x8D8D80;
    Edges &R = look.R;
    const QPalette &palette = look.button.palette;
    fill(FCanvas, R, clBtnFace(palette));
    if (look.button.features & QStyleOptionButton::DefaultButton)
        frame(FCanvas, R, clWindowText(palette));
    FillBtnRect(FCanvas, R.grown(-2));
    R = R.grown(-1);
    const int right = R.Right - 1, bottom = R.Bottom - 1;
    drawLines(FCanvas, QColor(line),
              {{R.Left + 1, R.Top}, {right, R.Top}, {right, bottom}, {R.Left + 1, bottom}});
    drawLines(FCanvas, QColor(line), {{R.Left, bottom - 1}, {R.Left, R.Top}});
    drawLines(FCanvas, clBtnHighlight(palette), {{R.Left + 1, bottom - 1}, {R.Left + 1, R.Top + 1}});
    if (look.isPressed) {
        // The fill wipes out the light line at the left, so the shadow must follow it. The
        // highlight then replaces the outline at the right.
        FillBtnRectDown(FCanvas, R.grown(-1));
        drawLines(FCanvas, clBtnShadow(palette), {{R.Left + 1, R.Top + 1}, {R.Left + 1, bottom}});
        drawLines(FCanvas, clBtnHighlight(palette), {{right, R.Top + 1}, {right, bottom}});
    }
    R = R.moved(0, look.isPressed ? -2 : -1);
    FCanvas.setFont(interfaceFont());
    paintCaption(FCanvas, look);
    if (!look.button.text.isEmpty())
        return;
    const double middle = (R.Left + R.Right) / 2.0, centre = (R.Top + R.Bottom) / 2.0;
    // The extra pixel undoes the upward shift of R, so a glyph at rest lies in the true middle and
    // a pressed, enabled one two pixels higher.
    const int further = look.isPressed && look.isEnabled ? 0 : 1;
    FCanvas.drawPixmap(nearestInt(middle - look.button.iconSize.width() / 2.0),
                       nearestInt(centre - look.button.iconSize.height() / 2.0) + further, look.glyph);
}

} // namespace

void paintPushButton(QPainter &FCanvas, const QStyleOptionButton &button, const QWidget *widget) {
    // Both looks set the pen and one sets the font; the caller gets its own back.
    FCanvas.save();
    MainVar::mainSAP ? paintSapLook(FCanvas, Look(button, widget))
                     : paintStandardLook(FCanvas, Look(button, widget));
    FCanvas.restore();
}
