/*
 * Scales a form and its tree of controls by the global mainMagnifier. fitForm resizes the form,
 * walks the children, giving them limits, font and geometry, and ends with the form's own font and
 * the menus. refitForm resizes by the current factor, then puts another one into the same global
 * while it walks the controls, since the helpers read the factor there. Sizes are multiplied in
 * place, so a further call scales what the last one left.
 */
#include "forms/fitting.h"

#include "forms/control.h"
#include "forms/control_tree.h"
#include "forms/controls/glyphs.h"
#include "foundation/main_var.h"

#include <QApplication>
#include <QMenu>
#include <QScopedValueRollback>
#include <QToolButton>

using MainVar::mainMagnifier;

namespace {

constexpr int fontSize = 8;

// QFont refuses sizes below 1. 8 points at 1.25 give 10.
int zoomed(int pointSize) { return std::max(1, nearestInt(pointSize * mainMagnifier)); }

bool drawsSymbols(const QFont &font) { return font.family() == u"Wingdings" || font.family() == u"Webdings"; }

void fitFont(QWidget &control) {
    QFont font = control.font();
    if (font.pointSize() <= 0) // it was set in pixels
        font.setPointSize(QFontInfo(font).pointSize());
    // Symbol fonts keep their family, as another would show letters instead of signs. At 1.25 an
    // ordinary 12 point font drops to 8 and ends at 10, a symbol font of 12 ends at 15.
    if (!drawsSymbols(font) && !(tagOf(control) & fontSizeOfTheUser) && font.pointSize() > fontSize) {
        font.setPointSize(fontSize);
        font.setFamily(MainVar::mainFontName);
    }
    font.setPointSize(zoomed(font.pointSize()));
    control.setFont(font);
}

void fitLimits(QWidget &control) {
    // Below 1 the limits shrink a little less than the controls: at 0.8 a limit of 100 becomes 84
    // in width and 85 in height.
    const double wide = mainMagnifier * (mainMagnifier < 1 ? 1.05 : 1),
                 high = mainMagnifier * (mainMagnifier < 1 ? 1.06 : 1);
    const auto scaled = [](int limit, double factor) {
        // This value means "no limit"; scaled down it would become a real one.
        return limit == QWIDGETSIZE_MAX ? limit : nearestInt(limit * factor);
    };
    control.setMinimumSize(scaled(control.minimumWidth(), wide), scaled(control.minimumHeight(), high));
    control.setMaximumSize(scaled(control.maximumWidth(), wide), scaled(control.maximumHeight(), high));
}

void fitControls(QWidget &parent) {
    for (QWidget *control : parent.findChildren<QWidget *>(Qt::FindDirectChildrenOnly)) {
        if (control->isWindow())
            continue; // a menu, a list that drops down
        auto *const product = dynamic_cast<FittedControl *>(control);
        // Children go before their parent, because a font already zoomed would be inherited and
        // zoomed again. A FittedControl sees to its own parts in fitParts.
        if (!product)
            fitControls(*control);
        const int width = std::max(control->width(), product ? product->leastWidth() : 0);
        // Reckoned before the new limits are set, as these can resize the control at once.
        // setGeometry must follow them, since it keeps within the limits in force.
        const QRect fitted(nearestInt(control->x() * mainMagnifier), nearestInt(control->y() * mainMagnifier),
                           nearestInt(width * mainMagnifier), nearestInt(control->height() * mainMagnifier));
        fitLimits(*control);
        fitFont(*control);
        control->setGeometry(fitted);
        if (auto *const speedButton = qobject_cast<QToolButton *>(control))
            fitGlyph(*speedButton);
        if (product)
            product->fitParts(mainMagnifier);
    }
}

void fitMenus() {
    constexpr int size = 9;
    constexpr double large = 1.5;
    QFont font = QApplication::font("QMenu");
    // Starts from a constant, so repeated calls don't add up. Above 1.5 menus grow less: 16 points
    // at 2, not 18.
    font.setPointSize(nearestInt(size * mainMagnifier * (mainMagnifier > large ? 0.9 : 1)));
    QApplication::setFont(font, "QMenu");
}

} // namespace

QFont interfaceFont() { return QFont(MainVar::mainFontName, zoomed(fontSize)); }

void fitForm(QWidget &form) {
    const double factor = mainMagnifier * (mainMagnifier < 1 ? 1.01 : 1);
    constexpr int wideBorder = 6; // of the product's own styles
    const bool hasBorder = !(form.windowFlags() & Qt::FramelessWindowHint);
    // The border is added after scaling: a width of 800 at 1.25 becomes 1006.
    form.resize(nearestInt(form.width() * factor) +
                    (MainVar::mainStyleName != u"Windows" && hasBorder ? wideBorder : 0),
                nearestInt(form.height() * factor));
    fitControls(form);
    fitFont(form); // controls that users and add-ons put on it take its font
    fitMenus();
}

void refitForm(QWidget &form, double Magnifier) {
    form.resize(nearestInt(form.width() * mainMagnifier), nearestInt(form.height() * mainMagnifier));
    // The old factor comes back when the function is left, also by an exception.
    const QScopedValueRollback ofControls(mainMagnifier, Magnifier);
    fitControls(insideOf(form));
}
