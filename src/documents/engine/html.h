#pragma once

#include <QString>

// Stored data on its way into a page: the one place where it is escaped. Line breaks become "<br>". A "#" is
// written as an entity, as the system's tags inside a document's own markup are still replaced.
QString html(const QString &data);

// Capitals for what people read in the markup: names of elements and entities stay as they are.
QString capitalsInMarkup(const QString &markup);
