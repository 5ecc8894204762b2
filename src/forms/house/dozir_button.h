#pragma once

#include "forms/controls/button.h"

// The push button of the earlier windows. HouseStyle paints it. Its window hears of a press before the click,
// and also while the button is being modified and doesn't act.
class TDozirButton : public TRButton {
public:
    explicit TDozirButton(QWidget *parent = nullptr, const QString &caption = {});

    // Images of one width stand side by side: the usual one and, when there are two, that of a disabled
    // button, which otherwise shows none.
    void SetGlyph(const QPixmap &images, int NumGlyphs);

    enum TButtonLayout { blGlyphLeft, blGlyphTop } Layout = blGlyphLeft;
    int Spacing = 4; // between glyph and caption

protected:
    void Click() override;
};
