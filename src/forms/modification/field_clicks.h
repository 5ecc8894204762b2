#pragma once

class QMouseEvent;
class QWidget;
class TXForm;

// The host's main window may have something to show for a text of a table, by the keys and the button. It
// hears of clicks on memos and on the earlier windows' controls for a field.
void tellHostOfClick(const TXForm &form, const QWidget &control, const QMouseEvent &event);
