#pragma once

#include "forms/x_form.h"

#include <QTimer>

#include <array>

// Windows may look like children of the host's main window: they stay windows of their own, but are cut to
// its working area, which the host describes by thirteen numbers.
class WorkingArea {
public:
    explicit WorkingArea(const std::array<int, 13> &values, double magnifier = 1);

    QRect area() const; // in screen pixels
    // Of the corner of the form "PMainF": raised to the lowest place, then lowered to the highest.
    QPoint corrected(QPoint corner) const;
    // Of a maximised form, from the corner of its monitor.
    QRect maximised(const QRect &monitor, const QRect &monitorOfHost, int monitors) const;

private:
    int value(int number) const { return values[size_t(number - 1)]; }
    QPoint lowest() const;
    QSize size() const;

    std::array<int, 13> values;
    int zoomed; // what the zoom takes from the height
};

class Embedding : public FormTopic {
public:
    explicit Embedding(TXForm &form);

    static inline bool mainMDIMode = false; // set by the host, like the values
    static inline std::array<int, 13> mainMDIValue{};

    void showing() override;
    bool watch(QWidget &control, QEvent &event) override;

private:
    void AdjustMDI();
    void CorrectMDIPosition();
    void placeMaximised();
    void centreOnHost();

    bool wasMaximised = false, isAdjusting = false;
    QTimer settling; // the form is being moved
};
