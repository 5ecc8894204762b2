#include "forms/house/house_style.h"

#include "forms/controls/arrow_button.h"
#include "forms/data/db_grid.h"
#include "forms/data/db_navigator.h"
#include "forms/house/push_button_look.h"
#include "forms/house/surface.h"

namespace {

constexpr QColor clSilver(192, 192, 192);

bool isDown(const QStyleOption &option) { return option.state & (QStyle::State_Sunken | QStyle::State_On); }

// Greens, brightest in the middle.
void paintProgress(QPainter &painter, const QStyleOptionProgressBar &bar) {
    constexpr int bands = 9, darkest = 155;
    const Edges box = Edges::of(bar.rect);
    fill(painter, box, clBtnFace(bar.palette));
    const int reach = nearestInt(double(bar.progress) * box.width() / 100);
    for (int band = 1; band <= bands; ++band) {
        const int fromEdge = band <= bands / 2 ? band - 1 : bands - band;
        fill(painter,
             {box.Left, box.Top + nearestInt(double(band - 1) * box.height() / bands), box.Left + reach,
              box.Top + nearestInt(double(band) * box.height() / bands)},
             QColor(0, darkest + fromEdge * 2 * bands, 0));
    }
}

// The two arrows of a spin edit share one face.
void paintArrow(QPainter &painter, const QStyleOption &option, const QWidget &arrow) {
    const Edges own = Edges::of(option.rect);
    FillBtnRect(painter, {own.Left, own.Top - arrow.y(), own.Right,
                          own.Top - arrow.y() + arrow.parentWidget()->height()});
    drawButtonBevel(painter, own, option.palette, isDown(option));
}

void paintToolBarButton(QPainter &painter, const QStyleOption &option) {
    const Edges place = Edges::of(option.rect);
    FillBtnRect(painter, place);
    drawButtonBevel(painter, place, option.palette, isDown(option));
}

void paintSpeedButton(QPainter &painter, const QStyleOption &option) {
    const Edges F = Edges::of(option.rect);
    const QPalette &palette = option.palette;
    const int right = F.Right - 1, bottom = F.Bottom - 1;
    FillBtnRect(painter, F);
    if (isDown(option))
        return drawSunkenBevel(painter, F, palette);
    drawLines(painter, clBtnFace(palette), {{F.Left, bottom - 1}, {F.Left, F.Top}});
    drawLines(painter, clBtnHighlight(palette),
              {{F.Left + 1, bottom - 1}, {F.Left + 1, F.Top}, {right, F.Top}});
    drawLines(painter, clBtnShadow(palette), {{right, F.Top}, {right, bottom}, {F.Left, bottom}});
}

// The drop-down button of a combo box. It is as wide as high.
Edges dropButtonOf(const QRect &combo) {
    constexpr int lowest = 17;
    const int border = combo.height() > lowest ? 2 : 1;
    const Edges all = Edges::of(combo);
    return {all.Right - all.height() + border, all.Top + border, all.Right - border, all.Bottom - border};
}

void paintDropButton(QPainter &painter, const QStyleOptionComboBox &combo) {
    const Edges R = dropButtonOf(combo.rect);
    const bool isPressed = combo.state & QStyle::State_Sunken;
    QStyleOption face = combo;
    face.rect = R.rect();
    face.state.setFlag(QStyle::State_On, false); // the open list doesn't press it
    paintSpeedButton(painter, face);
    if (!isPressed)
        fill(painter, {R.Left, R.Top, R.Left + 1, R.Top + 1}, clBtnFace(combo.palette));

    constexpr int reachOfArrow = 3;
    const QColor colour = combo.state & QStyle::State_Enabled ? Qt::black : QColor(128, 128, 128);
    const int MidX = (R.Left + R.Right) / 2 + isPressed, top = (R.Top + R.Bottom) / 2 + isPressed - 2;
    for (int reach = reachOfArrow, y = top; reach >= 0; --reach, ++y)
        fill(painter, {MidX - reach, y, MidX + reach + 1, y + 1}, colour);
}

// Of a grid: its titles, and the narrow column at its left.
void paintHead(QPainter &painter, const QStyleOptionHeader &head) {
    const Edges cell = Edges::of(head.rect);
    const bool isCorner = head.section < 0, isTitle = head.orientation == Qt::Horizontal && !isCorner;
    if (MainVar::mainSAP) {
        const Edges inner = isTitle ? cell.grown(1) : cell;
        fill(painter, inner, houseGrey(4));
        frame(painter, inner.grown(1), clSilver);
        return;
    }
    fill(painter, cell, clBtnFace(head.palette));
    if (isTitle || isCorner)
        FillBtnRect(painter, isTitle ? cell : cell.grown(-1));
}

bool isOfNavigator(const QWidget *widget) {
    return widget && dynamic_cast<const TableButtons *>(widget->parentWidget());
}

} // namespace

void HouseStyle::drawControl(ControlElement element, const QStyleOption *option, QPainter *painter,
                             const QWidget *widget) const {
    if (element == CE_PushButton)
        if (const auto *button = qstyleoption_cast<const QStyleOptionButton *>(option))
            return paintPushButton(*painter, *button, widget);
    if (element == CE_ProgressBar)
        if (const auto *bar = qstyleoption_cast<const QStyleOptionProgressBar *>(option))
            return paintProgress(*painter, *bar);
    if (element == CE_HeaderSection)
        if (const auto *head = qstyleoption_cast<const QStyleOptionHeader *>(option))
            return paintHead(*painter, *head);
    QProxyStyle::drawControl(element, option, painter, widget);
}

void HouseStyle::drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter,
                               const QWidget *widget) const {
    if (element != PE_PanelButtonTool)
        return QProxyStyle::drawPrimitive(element, option, painter, widget);
    if (dynamic_cast<const ArrowButton *>(widget))
        return paintArrow(*painter, *option, *widget);
    if (!isOfNavigator(widget))
        return paintSpeedButton(*painter, *option);
    MainVar::mainSAP ? QProxyStyle::drawPrimitive(element, option, painter, widget)
                     : paintToolBarButton(*painter, *option);
}

void HouseStyle::drawComplexControl(ComplexControl control, const QStyleOptionComplex *option,
                                    QPainter *painter, const QWidget *widget) const {
    if (const auto *combo = qstyleoption_cast<const QStyleOptionComboBox *>(option)) {
        QStyleOptionComboBox field = *combo;
        field.subControls &= ~SC_ComboBoxArrow;
        QProxyStyle::drawComplexControl(control, &field, painter, widget);
        return paintDropButton(*painter, *combo);
    }
    const auto *button = qstyleoption_cast<const QStyleOptionToolButton *>(option);
    if (control != CC_ToolButton || !button || isOfNavigator(widget))
        return QProxyStyle::drawComplexControl(control, option, painter, widget);
    QStyleOptionToolButton always = *button; // its face is seen also while the mouse is elsewhere
    always.state &= ~State_AutoRaise;
    QProxyStyle::drawComplexControl(control, &always, painter, widget);
}

QRect HouseStyle::subElementRect(SubElement element, const QStyleOption *option,
                                 const QWidget *widget) const {
    if (element != roomOfTitle)
        return QProxyStyle::subElementRect(element, option, widget);
    return Edges::of(option->rect).grown(MainVar::mainSAP ? 2 : 0).rect();
}

QRect HouseStyle::subControlRect(ComplexControl control, const QStyleOptionComplex *option, SubControl part,
                                 const QWidget *widget) const {
    if (control != CC_ComboBox || (part != SC_ComboBoxArrow && part != SC_ComboBoxEditField))
        return QProxyStyle::subControlRect(control, option, part, widget);
    const Edges button = dropButtonOf(option->rect);
    if (part == SC_ComboBoxArrow)
        return button.rect();
    return Edges{option->rect.x() + 2, button.Top, button.Left, button.Bottom}.rect();
}
