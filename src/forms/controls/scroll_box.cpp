/*
 * A scroll area around a plain widget that reports the space its children take up, so that the
 * bars follow when they are added, moved, resized, shown or hidden.
 */
#include "forms/controls/scroll_box.h"

#include <QChildEvent>

namespace {

// As large as what is put on it.
class Inside : public QWidget {
protected:
    QSize minimumSizeHint() const override {
        const QRect used = childrenRect();
        // QRect's right edge is x + width - 1: a child at 10 that is 50 wide ends at 59 and needs
        // 60.
        return {used.right() + 1, used.bottom() + 1};
    }
    void childEvent(QChildEvent *event) override {
        if (event->added())
            event->child()->installEventFilter(this);
        updateGeometry();
    }
    bool eventFilter(QObject *, QEvent *event) override {
        switch (event->type()) {
        case QEvent::Move:
        case QEvent::Resize:
        case QEvent::ShowToParent:
        case QEvent::HideToParent:
            updateGeometry();
            return false;
        default:
            return false;
        }
    }
};

} // namespace

TScrollBox::TScrollBox(QWidget *parent) : QScrollArea(parent) {
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    // Makes the area heed the inner widget's minimum size hint.
    setWidgetResizable(true);
    setWidget(new Inside);
}
