#pragma once

class TXForm;

// Date pickers ask the main window for a calendar.
void answerWithCalendar(TXForm &mainWindow);
