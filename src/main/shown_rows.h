#pragma once

// Brings the rows on which open tables stand up to date: whoever prints looks at the paper, not at the
// register behind it. They show names from dictionaries, too, which this program or another one may have
// changed. Entries under way stay, and nothing is read while nobody has written.
void refreshShownRows();
void noteShownRows(); // once a firm is connected: from here on changes count
