// The painting of the earlier windows, pixel by pixel.

#include "forms/house/bitmap_holder.h"
#include "forms/on_screen.h"

using namespace Qt::StringLiterals;

namespace {

// Runs the painting functions on a black image in memory and reads single pixels back, so a band
// or line that is off by one row shows up. Work goes through paint(), and greys() turns a column
// into entries of the grey scale. Whatever was not painted stays black, which is how the tests
// find the edges of an area.
class HouseSurface : public OnScreen {
protected:
    HouseSurface() { canvas.fill(Qt::black); }

    template <typename Paint>
    void paint(Paint &&work) {
        // The painter ends with this function, before the test reads the image.
        QPainter painter(&canvas);
        work(painter);
    }
    // The entries of the scale down a column, 0 for black.
    QList<int> greys(int x, int height) const {
        QList<int> found;
        for (int y = 0; y < height; ++y) {
            // The search goes from 10 down and stops at 0 when no entry has this colour.
            int entry = 10;
            while (entry > 0 && canvas.pixelColor(x, y) != houseGrey(entry))
                --entry;
            found += entry;
        }
        return found;
    }

    QImage canvas{40, 300, QImage::Format_RGB32};
};

} // namespace

TEST_F(HouseSurface, AFaceHasTenBandsWhoseHalvesGoToTheEvenRow) {
    paint([](QPainter &painter) { FillBtnRect(painter, {2, 0, 10, 15}); });
    // Fifteen rows make 1.5 for a band. The borders 1.5, 4.5, 7.5, 10.5 and 13.5 go to 2, 4, 8, 10
    // and 14, so entry 1 gets rows 0 and 1 while entry 2 gets just row 2.
    EXPECT_EQ(greys(2, 16), QList({1, 1, 2, 3, 4, 4, 5, 5, 6, 7, 8, 8, 9, 9, 10, 0}));
    // The rectangle is given by its edges: column 2 belongs to it, column 10 does not.
    EXPECT_EQ(greys(9, 1) + greys(10, 1) + greys(1, 1), QList({1, 0, 0}));
    paint([](QPainter &painter) { FillBtnRectDown(painter, {2, 0, 10, 5}); });
    // With half a row for a band, five of the ten come out empty. The scale runs backwards here,
    // so the first band, entry 10, is among those missing.
    EXPECT_EQ(greys(2, 5), QList({9, 8, 5, 4, 1}));
    EXPECT_EQ(houseGrey(7), QColor(189, 189, 174));
}

TEST_F(HouseSurface, LinesEndBeforeTheirLastPoint) {
    // The last point, {0, 4}, stays black, and so row 4 begins with a dot.
    paint([](QPainter &painter) { drawLines(painter, Qt::white, {{1, 4}, {1, 1}, {4, 1}, {4, 4}, {0, 4}}); });
    QStringList rows;
    for (int y = 0; y < 6; ++y) {
        rows += QString();
        for (int x = 0; x < 6; ++x)
            rows.back() += canvas.pixelColor(x, y) == Qt::white ? u'#' : u'.';
    }
    EXPECT_EQ(rows,
              QStringList({u"......"_s, u".####."_s, u".#..#."_s, u".#..#."_s, u".####."_s, u"......"_s}));
}

TEST_F(HouseSurface, AGradientFallsLateAndReachesItsEnd) {
    paint([](QPainter &painter) {
        GradientFillRect(painter, {0, 0, 10, 256}, qRgb(200, 200, 200), qRgb(100, 100, 100));
        GradientFillRect(painter, {10, 0, 20, 1}, qRgb(200, 200, 200), qRgb(100, 100, 100));
    });
    const auto red = [this](int x, int y) { return canvas.pixelColor(x, y).red(); };
    // The fall is cut to a whole number: 2 * 100 / 255 is below 1 and leaves 200, 3 * 100 / 255
    // gives 199, and row 255 has the full 100. An area one row high takes the end colour.
    EXPECT_EQ(QList({red(0, 2), red(0, 3), red(0, 255), red(0, 256), red(10, 0)}),
              QList({200, 199, 100, 0, 100}));
}

TEST_F(HouseSurface, ASharedPictureIsTiledAndTellsItsControls) {
    QPixmap picture(32, 32);
    picture.fill(Qt::white);
    QStringList told;
    // Declared outside the block so that the links outlive the holder, which has to clear their
    // sender when it goes.
    TLinkChange first, second;
    {
        TBitmapHolder holder;
        first.FOnChange = [&](TBitmapHolder &) { told += u"first"_s; };
        second.FOnChange = [&](TBitmapHolder &) { told += u"second"_s; };
        holder.RegisterChanges(first);
        holder.RegisterChanges(second);
        holder.SetBitmap(picture);
        EXPECT_EQ(told, QStringList({u"first"_s, u"second"_s}));
        holder.UnRegisterChanges(first);
        EXPECT_EQ(first.sender(), nullptr);
        EXPECT_EQ(second.sender(), &holder);
        paint([&](QPainter &painter) { holder.TiledOnH({3, 0, 38, 60}, painter); });
        // The area is 35 by 60 and the picture 32 by 32, so this corner is white only if a further
        // tile was laid both across and down. Column 38 is already outside.
        EXPECT_EQ(canvas.pixelColor(37, 59), Qt::white);
        EXPECT_EQ(canvas.pixelColor(38, 59), Qt::black);
    }
    EXPECT_EQ(second.sender(), nullptr);
}
