#pragma once

#include "forms/db_memo.h"

class QMouseEvent;
class TXForm;

// The host's main window may have something to show for a text of a table, by the keys and the button.
void tellHostOfClick(const TXForm &form, const TDBMemo &memo, const QMouseEvent &event);
