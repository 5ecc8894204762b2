#include "forms/pictures.h"

#include <QPainter>
#include <QWidget>

bool PaintFormToDC(QWidget *form, QPainter &canvas) {
    if (!form || !form->isVisible() || !canvas.isActive())
        return false;
    canvas.save();
    form->render(&canvas, {}, {},
                 QWidget::DrawWindowBackground | QWidget::DrawChildren | QWidget::IgnoreMask);
    canvas.restore();
    return true;
}
