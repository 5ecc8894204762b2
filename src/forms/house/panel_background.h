#pragma once

#include "forms/house/bitmap_holder.h"

enum class Bevel : quint8 { none, lowered, raised, space };

// What lies behind the controls of a page: a colour or a tiled picture, with bevels around it. The picture is
// the page's own or one that several share.
class PanelBackground {
public:
    explicit PanelBackground(QWidget &panel);

    void SetBitmap(const QPixmap &Bitmap); // an empty one lets the shared picture show again
    void SetBitmapHolder(TBitmapHolder *BitmapHolder);
    void SetBevels(Bevel inner, Bevel outer, int width = 1, int BorderWidth = 0);

    // The line at the right and below of a lowered outer bevel has a colour of its own.
    void paint(QPainter &painter, const QColor &colour, const QColor &loweredEdge) const;

private:
    void drawBevel(QPainter &painter, Edges &R, Bevel kind, const QColor &loweredEdge) const;

    QWidget &panel;
    QPixmap FBitmap;
    TLinkChange FImageChangeLink;
    TBitmapHolder *FBitmapHolder = nullptr;
    Bevel BevelInner = Bevel::none, BevelOuter = Bevel::none;
    int BevelWidth = 1, BorderWidth = 0;
};
