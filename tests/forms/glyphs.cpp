// Pictures on buttons.

#include "forms/controls/glyphs.h"
#include "forms/data/db_navigator.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "support/print_qstring.h"

#include <QPainter>
#include <QScopedValueRollback>
#include <QToolButton>

namespace {

// The tests scale a picture with a known shape, give it a disabled look and then check single
// pixels. The square covers 4 to 11 both ways, which tells for each point whether it should show
// the square, its edge or the background.
class Glyphs : public OnScreen {
protected:
    // A black square on magenta.
    static QImage glyph() {
        QImage picture(16, 16, QImage::Format_RGB32);
        picture.fill(Qt::magenta);
        QPainter(&picture).fillRect(4, 4, 8, 8, Qt::black);
        return picture;
    }
};

} // namespace

TEST_F(Glyphs, FitTheZoom) {
    // With factor 1 the side follows the zoom, 16 * 1.25 = 20, while factor 0 enlarges less and
    // gives 19.
    constexpr struct {
        double zoom, factor;
        int side;
    } cases[] = {
        {1, 0, 16}, {0.8, 0, 13}, {1.25, 0, 19}, {1.25, 1, 20}, {2, 0, 30},
    };
    for (const auto &[zoom, factor, side] : cases) {
        const QScopedValueRollback chosen(MainVar::mainMagnifier, zoom);
        QImage scaled = glyph();
        ScaleGlyph(scaled, factor);
        EXPECT_EQ(scaled.size(), QSize(side, side)) << zoom;
        // This corner was magenta, so the background has become transparent.
        EXPECT_EQ(scaled.pixelColor(0, side - 1).alpha(), 0);
        EXPECT_EQ(scaled.pixelColor(side / 2, side / 2), QColor(Qt::black));
    }
}

TEST_F(Glyphs, LookEngravedOnDisabledButtons) {
    // The strip is 32 wide: the normal picture on the left and room for the disabled one from x =
    // 16.
    QImage strip = ImageListToBitmap({glyph()}, 0).copy(0, 0, 32, 16);
    CreateDisabledGlyph(strip, glyph());
    const QPalette colours = QApplication::palette();
    EXPECT_EQ(strip.pixel(16 + 4, 4), colours.color(QPalette::Dark).rgb());
    // The square ends at 11, so a light pixel at 12, 12 belongs to the copy shifted down and
    // right.
    EXPECT_EQ(strip.pixel(16 + 12, 12), colours.color(QPalette::Light).rgb()) << "one pixel lower";
    EXPECT_EQ(strip.pixel(16, 0), colours.color(QPalette::Button).rgb());
    EXPECT_EQ(strip.pixel(4, 4), QColor(Qt::black).rgb()) << "the first half stays";

    TRDBNavigator navigator;
    navigator.SetImages({glyph(), glyph()});
    const QToolButton &button = *navigator.findChildren<QToolButton *>()[1];
    const auto colourAt = [&](QIcon::Mode mode, int x) {
        return button.icon().pixmap(button.iconSize(), mode).toImage().pixelColor(x, 5);
    };
    EXPECT_EQ(button.iconSize(), QSize(16, 16));
    EXPECT_EQ(colourAt(QIcon::Normal, 5), QColor(Qt::black));
    EXPECT_EQ(colourAt(QIcon::Disabled, 5).rgb(), colours.color(QPalette::Dark).rgb());
    // Unlike the strip, whose background takes the button colour, the icon leaves it transparent.
    EXPECT_EQ(colourAt(QIcon::Disabled, 0).alpha(), 0);
}
