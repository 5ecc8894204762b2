#pragma once

#include "forms/house/surface.h"

#include <array>

// The caption bar of the earlier windows and its three buttons, in the coordinates of the window.

enum CaptionButton : quint8 { noButton, minimiseButton, maximiseButton, closeButton };

struct CaptionPlaces {
    Edges &operator[](CaptionButton button) { return buttons[button - 1]; }
    CaptionButton at(QPoint mouse) const;

    Edges caption;
    std::array<Edges, 3> buttons; // they have a place also where the window lacks them
};

// What the system says of its own frames.
struct TRamka {
    int iBorderWidth, iCaptionHeight;

    int frame() const { return 2 * iBorderWidth + 2; }
    int top() const { return iCaptionHeight + frame() + 1; } // where the window's controls begin
};

CaptionPlaces standardCaption(const TRamka &Ramka, int width, bool isSizeable);
CaptionPlaces sapCaption(const TRamka &Ramka, int width);

struct CaptionState {
    bool isOn(CaptionButton button) const { return enabled[button - 1]; }

    std::array<bool, 3> enabled; // a click on it does something
    CaptionButton hot = noButton;
    bool isDown = false;   // the hot one
    bool isDialog = false; // it has no places for minimising and maximising to be seen
    bool isActive = false;
};

void DrawCaptionButton(CaptionButton Kind, QPainter &Canvas, const Edges &R, const QPalette &palette,
                       bool Down, bool Hot, bool IsDisabled);
void paintStandardButtons(QPainter &Canvas, CaptionPlaces places, const CaptionState &state,
                          const QPalette &palette);
void paintSapCaption(QPainter &Canvas, CaptionPlaces places, const CaptionState &state, const QString &title);
