#pragma once

class QWidget;

// Shows the rows of the system field `indeks` on a window, in place of those of another field.
// TPrzodek::Zapisz takes what the user has made of them, KasujPole takes them away. The window of
// POLASYS hears what he does (foundation/window_message_numbers.h).
void UstawPoleZGrida(QWidget &Parent, int indeks);
