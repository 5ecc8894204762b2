#pragma once

#include "documents/tag_categories.h"

#include <QStringList>

// Gives the common tags of a template their values, from the rows on which the shared tables stand. Only the
// categories that the template uses are read.
void SetCommonValues(const QStringList &Lines, const ctSet &CommonTagsCollection);
