/*
 * Surrounds a control, or the whole form, with eight handles and draws lines along edges shared
 * with neighbours. The marks are plain child widgets in the control's parent; mouse events on a
 * handle go to the callbacks grabbed, dragged and released, which do the sizing. Handles are made
 * when first needed and then reused, while lines are made anew each time. QPointers hold both,
 * since a parent that is destroyed takes them along.
 */
#include "forms/modification/sizing_handles.h"

#include "forms/control.h"
#include "forms/control_tree.h"
#include "forms/modification/control_lists.h"

#include <QMouseEvent>

namespace {

constexpr int sideOfHandle = 6, halfOfHandle = sideOfHandle / 2;

// Indexed by the value of Handle, so the order must be that of the enumeration. The same holds for
// the names of the lines and Side.
constexpr struct {
    QStringView name;
    Qt::CursorShape cursor;
} looksOfHandles[handleCount] = {
    {u"pnlLT", Qt::SizeFDiagCursor}, {u"pnlTT", Qt::SizeVerCursor}, {u"pnlRT", Qt::SizeBDiagCursor},
    {u"pnlLB", Qt::SizeBDiagCursor}, {u"pnlBB", Qt::SizeVerCursor}, {u"pnlRB", Qt::SizeFDiagCursor},
    {u"pnlLL", Qt::SizeHorCursor},   {u"pnlRR", Qt::SizeHorCursor},
};
constexpr QStringView namesOfLines[sideCount] = {u"pnlCoordLeft", u"pnlCoordTop", u"pnlCoordRight",
                                                 u"pnlCoordBottom"};

// A filled rectangle that isn't one of the form's controls.
class ModificationMark : public QWidget {
public:
    ModificationMark(QStringView name, QWidget &parent) : QWidget(&parent) {
        setObjectName(name.toString());
        // Without this Qt wouldn't paint a plain child's background, and the colour set by fill
        // would not be seen.
        setAutoFillBackground(true);
    }

    void fill(const QColor &colour) {
        QPalette filled = palette();
        filled.setColor(QPalette::Window, colour);
        setPalette(filled);
    }
};

// Passes the mouse on to its owner, which deletes it and so outlives it. The owner's three
// callbacks must be set before a handle is used: calling an empty std::function throws.
class HandlePanel : public ModificationMark {
public:
    HandlePanel(Handle which, QWidget &parent, const SizingHandles &owner)
        : ModificationMark(looksOfHandles[int(which)].name, parent), which(which), owner(owner) {
        resize(sideOfHandle, sideOfHandle);
        setCursor(looksOfHandles[int(which)].cursor);
    }

protected:
    void mousePressEvent(QMouseEvent *) override {
        shielded([this] { owner.grabbed(which); });
    }
    // Without mouse tracking Qt sends moves only while a button is held, so each belongs to a
    // drag.
    void mouseMoveEvent(QMouseEvent *event) override {
        shielded([&] { owner.dragged(*event); });
    }
    void mouseReleaseEvent(QMouseEvent *) override {
        shielded([this] { owner.released(); });
    }

private:
    const Handle which;
    const SizingHandles &owner;
};

} // namespace

SizingHandles::~SizingHandles() {
    // A handle that went with its parent has left a null pointer here, which delete ignores.
    for (const auto &handle : handles)
        delete handle;
    for (const auto &line : lines)
        delete line;
}

bool SizingHandles::isPartOf(const QWidget &control) {
    return dynamic_cast<const ModificationMark *>(&control);
}

QWidget &SizingHandles::handle(Handle which, QWidget &parent) {
    QPointer<QWidget> &panel = handles[size_t(which)];
    if (!panel)
        panel = new HandlePanel(which, parent, *this);
    else if (panel->parentWidget() != &parent)
        panel->setParent(&parent);
    return *panel;
}

void SizingHandles::place(QWidget &parent, const QRect &bounds, const QColor &colour) {
    for (int which = 0; which < handleCount; ++which) {
        QWidget &panel = handle(Handle(which), parent);
        // The cast holds because the array is filled only in handle(), with panels of this class.
        static_cast<HandlePanel &>(panel).fill(colour);
        panel.move(placeOf(Handle(which), bounds));
        // Needed for reused handles too: setParent hides a widget, as does HideResizePane.
        panel.show();
        panel.raise();
    }
}

void SizingHandles::ShowResizePane() {
    hideLines();
    constexpr int inside = 2; // the handles are seen for the most part
    QWidget &room = insideOf(form);
    // In a room 300 wide the left handles start at -2 and the right ones at 296, so 4 of their 6
    // pixels show.
    place(room, {-inside, -inside, room.width() - inside, room.height() - inside}, Qt::red);
}

void SizingHandles::ShowResizePane(QWidget &control, bool withLines) {
    hideLines();
    // Moved by half a handle, so that each is centred on its point: for an edge at 50 it covers 47
    // to 52.
    place(*control.parentWidget(), control.geometry().translated(-halfOfHandle, -halfOfHandle),
          control.palette().color(QPalette::Link));
    if (withLines)
        showLines(control);
    // Raised after its handles, so it covers the parts of them that lie inside it.
    control.raise();
}

void SizingHandles::showLines(const QWidget &control) {
    QWidget &parent = *control.parentWidget();
    for (int side = 0; side < sideCount; ++side) {
        const QWidget *const neighbour = FindControlAtCoord(parent, control, Side(side));
        if (!neighbour)
            continue;
        QPointer<QWidget> &line = lines[size_t(side)];
        // The old line must be gone by now, as assigning to a QPointer deletes nothing;
        // ShowResizePane calls hideLines first.
        line = new ModificationMark(namesOfLines[side], parent);
        static_cast<ModificationMark &>(*line).fill(Qt::blue);
        line->setGeometry(guideLine(Side(side), control.geometry(), neighbour->geometry()));
        line->show();
    }
}

void SizingHandles::HideResizePane() {
    hideLines();
    for (const auto &handle : handles)
        if (handle)
            handle->hide();
}

// Each deletion sets its QPointer to null, so this can be called again at any time.
void SizingHandles::hideLines() {
    for (auto &line : lines)
        delete line;
}
