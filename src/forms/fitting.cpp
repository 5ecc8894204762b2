#include "forms/fitting.h"

#include "forms/control.h"
#include "foundation/main_var.h"

#include <QApplication>
#include <QMenu>

#include <cmath>

using namespace Qt::StringLiterals;
using MainVar::mainMagnifier;

namespace {

constexpr int fontSize = 8;

int nearest(double value) { return int(std::nearbyint(value)); } // halves to even

bool drawsSymbols(const QFont &font) { return font.family() == u"Wingdings" || font.family() == u"Webdings"; }

void fitFont(QWidget &control) {
    QFont font = control.font();
    if (!drawsSymbols(font) && !(tagOf(control) & fontSizeOfTheUser) && font.pointSize() > fontSize) {
        font.setPointSize(fontSize);
        font.setFamily(MainVar::mainFontName);
    }
    font.setPointSize(std::max(1, nearest(font.pointSize() * mainMagnifier)));
    control.setFont(font);
}

void fitLimits(QWidget &control) {
    const double wide = mainMagnifier * (mainMagnifier < 1 ? 1.05 : 1),
                 high = mainMagnifier * (mainMagnifier < 1 ? 1.06 : 1);
    const auto scaled = [](int limit, double factor) {
        return limit == QWIDGETSIZE_MAX ? limit : nearest(limit * factor);
    };
    control.setMinimumSize(scaled(control.minimumWidth(), wide), scaled(control.minimumHeight(), high));
    control.setMaximumSize(scaled(control.maximumWidth(), wide), scaled(control.maximumHeight(), high));
}

void fitControls(QWidget &parent) {
    for (QWidget *control : parent.findChildren<QWidget *>(Qt::FindDirectChildrenOnly)) {
        if (control->isWindow())
            continue; // a menu, a list that drops down
        auto *const product = dynamic_cast<FittedControl *>(control);
        if (!product)
            fitControls(*control);
        const int width = std::max(control->width(), product ? product->leastWidth() : 0);
        const QRect fitted(nearest(control->x() * mainMagnifier), nearest(control->y() * mainMagnifier),
                           nearest(width * mainMagnifier), nearest(control->height() * mainMagnifier));
        fitLimits(*control);
        fitFont(*control);
        control->setGeometry(fitted);
        if (product)
            product->fitParts(mainMagnifier);
    }
}

void fitMenus() {
    constexpr int size = 9;
    constexpr double large = 1.5;
    QFont font = QApplication::font("QMenu");
    font.setPointSize(nearest(size * mainMagnifier * (mainMagnifier > large ? 0.9 : 1)));
    QApplication::setFont(font, "QMenu");
}

} // namespace

void fitForm(QWidget &form) {
    const double factor = mainMagnifier * (mainMagnifier < 1 ? 1.01 : 1);
    constexpr int wideBorder = 6; // of the product's own styles
    const bool hasBorder = !(form.windowFlags() & Qt::FramelessWindowHint);
    form.resize(nearest(form.width() * factor) +
                    (MainVar::mainStyleName != u"Windows" && hasBorder ? wideBorder : 0),
                nearest(form.height() * factor));
    fitControls(form);
    fitMenus();
}
