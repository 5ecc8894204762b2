#pragma once

#include "forms/control.h"
#include "forms/house/panel_background.h"

#include <QTabWidget>

class TNewPageControl;

// A page of TNewPageControl.
class TNewTabSheet : public QWidget {
public:
    explicit TNewTabSheet(QWidget *parent = nullptr) : QWidget(parent) {}

    PanelBackground Background{*this};
    QColor TabFontColor = Qt::black; // of the caption on its tab

protected:
    void paintEvent(QPaintEvent *event) override;
};

// The pages of the earlier windows. Tabs have a gradient, captions at the sides are turned, and a handler may
// refuse a page. Captions are those of QTabWidget, "&" before the letter that chooses the page with Alt.
class TNewPageControl : public QTabWidget {
public:
    explicit TNewPageControl(QWidget *parent = nullptr);

    std::function<void(QObject &Sender, int tab, bool &AllowChange)> OnChangingToTab;
    NotifyEvent OnChange; // people have chosen another page
    bool CanChangeToTab(int tab);

    void SetTabFillGradient(bool isOn);
    bool TabFillGradient() const { return FGradientFill; }
    void SetBorderInvisible(bool isInvisible) { setDocumentMode(isInvisible); }

    PanelBackground Background{*this};

protected:
    void keyPressEvent(QKeyEvent *event) override; // Ctrl+Tab
    void paintEvent(QPaintEvent *event) override;

private:
    class TabBar;
    void letChoose(const std::function<void()> &act); // with what people do, another page
    int shownFrom(int tab, int before) const;
    bool FGradientFill = true;
};
