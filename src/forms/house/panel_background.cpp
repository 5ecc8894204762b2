/*
 * Paints a panel's background and the bevels around it, from the outside in. paint() first covers
 * the whole panel, preferring the panel's own picture to a shared one and either to the plain
 * colour, then lays the outer bevel, the border and the inner bevel. These share one rectangle
 * that shrinks as they are painted, so their order decides where they lie.
 */
#include "forms/house/panel_background.h"

namespace {

// R comes back smaller by width on each side, so the next caller starts inside this frame. The
// lower left and upper right corners take the colour of the left and top.
void drawFrame(QPainter &painter, Edges &R, int width, const QColor &leftAndTop,
               const QColor &rightAndBottom) {
    for (int line = 0; line < width; ++line, R = R.grown(-1)) {
        const int right = R.Right - 1, bottom = R.Bottom - 1;
        drawLines(painter, leftAndTop, {{R.Left, bottom}, {R.Left, R.Top}, {R.Right, R.Top}});
        drawLines(painter, rightAndBottom, {{right, R.Top + 1}, {right, bottom}, {R.Left, bottom}});
    }
}

} // namespace

PanelBackground::PanelBackground(QWidget &panel) : panel(panel) {
    FImageChangeLink.FOnChange = [this](TBitmapHolder &) { this->panel.update(); };
}

void PanelBackground::SetBitmap(const QPixmap &Bitmap) {
    FBitmap = Bitmap;
    panel.update();
}

void PanelBackground::SetBitmapHolder(TBitmapHolder *BitmapHolder) {
    // The link is asked rather than the pointer, which may still name a holder that is gone.
    if (FImageChangeLink.sender())
        FBitmapHolder->UnRegisterChanges(FImageChangeLink);
    FBitmapHolder = BitmapHolder;
    if (FBitmapHolder)
        FBitmapHolder->RegisterChanges(FImageChangeLink);
    panel.update();
}

void PanelBackground::SetBevels(Bevel inner, Bevel outer, int width, int border) {
    BevelInner = inner;
    BevelOuter = outer;
    BevelWidth = width;
    BorderWidth = border;
    panel.update();
}

void PanelBackground::paint(QPainter &painter, const QColor &colour, const QColor &loweredEdge) const {
    const Edges client = Edges::of(panel.rect());
    // A holder that is gone has left the link.
    const bool isShared = FBitmap.isNull() && FImageChangeLink.sender() && !FBitmapHolder->isEmpty();
    if (isShared)
        FBitmapHolder->TiledOnH(client, painter);
    else if (!FBitmap.isNull())
        DrawTiled(painter, client, FBitmap);
    else
        fill(painter, client, colour);
    Edges R = client;
    if (BevelOuter != Bevel::space)
        drawBevel(painter, R, BevelOuter, loweredEdge);
    // With a bevel width of 1 and a border of 2, a raised outer bevel takes pixel 0, the border
    // pixels 1 and 2, and the inner bevel pixel 3.
    drawFrame(painter, R, BorderWidth, colour, colour);
    drawBevel(painter, R, BevelInner, clBtnHighlight(panel.palette()));
}

void PanelBackground::drawBevel(QPainter &painter, Edges &R, Bevel kind, const QColor &loweredEdge) const {
    const QColor light = clBtnHighlight(panel.palette()), dark = clBtnShadow(panel.palette());
    if (kind == Bevel::raised)
        drawFrame(painter, R, BevelWidth, light, dark);
    else if (kind == Bevel::lowered)
        drawFrame(painter, R, BevelWidth, dark, loweredEdge);
    else if (kind == Bevel::space)
        R = R.grown(-BevelWidth);
}
