/*
 * Applies the place, visibility and enabled state of a table entry to a control, and answers
 * whether a control is seen. Tab pages are treated apart throughout: their visibility is that of
 * the tab, and they are neither moved nor resized, since the tab widget lays them out.
 */
#include "forms/addons/entry_state.h"

#include "forms/control.h"
#include "forms/control_tree.h"
#include "forms/designed_size.h"

#include <QTabWidget>

bool isShown(const TControlInfo &entry) {
    return entry[TControlInfo::Visible] != hidden && entry[TControlInfo::Visible] != hiddenByDatabase;
}

bool isSeen(const QWidget &control) {
    const QTabWidget *const pages = pagesOf(control);
    // isHidden asks about the control itself, so one inside a hidden parent can still count as
    // seen.
    return pages ? pages->isTabVisible(pages->indexOf(&control)) : !control.isHidden();
}

void setSeen(QWidget &control, bool isOn) {
    if (QTabWidget *const pages = pagesOf(control))
        pages->setTabVisible(pages->indexOf(&control), isOn);
    else
        control.setVisible(isOn);
}

void setStateAs(QWidget &control, const TControlInfo &entry) {
    // An entry may leave either state open, and the control then keeps its own.
    if (entry[TControlInfo::Enabled] != TControlInfo::unchanged)
        control.setEnabled(entry[TControlInfo::Enabled]);
    if (entry[TControlInfo::Visible] != TControlInfo::unchanged)
        setSeen(control, isShown(entry));
}

void hideFromUser(QWidget &control) {
    setSeen(control, false);
    if (!pagesOf(control))
        control.move(outOfSight, control.y());
}

QRect placeOf(const TControlInfo &entry, double zoom) {
    // Each number is rounded by itself, halves to the even neighbour: 10 at a zoom of 1.25 is 12.5
    // and becomes 12.
    const auto zoomed = [&](PackedInt field) { return nearestInt(entry[field] * zoom); };
    return {zoomed(TControlInfo::L), zoomed(TControlInfo::T), zoomed(TControlInfo::W),
            zoomed(TControlInfo::H)};
}

void placeAs(QWidget &control, const TControlInfo &entry, double zoom) {
    QRect place = placeOf(entry, zoom);
    if (place == QRect(0, 0, 0, 0) || pagesOf(control))
        return;
    if (place.width() <= 0)
        place.setWidth(control.width());
    if (place.height() <= 0)
        place.setHeight(control.height());
    control.setGeometry(place);
}
