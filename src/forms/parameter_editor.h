#pragma once

class QWidget;

// Shows the rows of the system field `indeks` on a window, in place of those of another field.
// TPrzodek::Zapisz takes what the user has made of them, KasujPole takes them away.
void UstawPoleZGrida(QWidget &Parent, int indeks);

// What the user does there, to the window of POLASYS.
enum ParameterEditorMessage {
    parameterChangedMessage = 1024 + 514,
    parameterKeyMessage = 1024 + 515, // the key and the held keys
    parameterEnteredMessage = 1024 + 558,
    parameterDropsDownMessage = 1024 + 590, // the control
};
