/*
 * Gives a button an icon cut from a strip of images and calls tellOwner() at the press already,
 * before the click.
 */
#include "forms/house/dozir_button.h"

TDozirButton::TDozirButton(QWidget *parent, const QString &caption) : TRButton(parent, caption) {
    resize(75, 23);
    connect(this, &QPushButton::pressed, this, [this] { tellOwner(); });
}

void TDozirButton::SetGlyph(const QPixmap &images, int NumGlyphs) {
    // A strip of 32 by 16 with two glyphs gives 16 by 16 each, the right one for the disabled
    // button.
    const QSize one(images.width() / std::max(1, NumGlyphs), images.height());
    QIcon glyph(images.copy({{0, 0}, one}));
    if (NumGlyphs == 2)
        glyph.addPixmap(images.copy({{one.width(), 0}, one}), QIcon::Disabled);
    setIcon(glyph);
    setIconSize(one);
}

void TDozirButton::Click() {
    if (!isBeingModified(*this))
        act();
}
