#pragma once

#include "documents/tag_categories.h"

#include <QString>

#include <span>

// A word as it is written of a man and of a woman. Its tag "#D_był/była#" is called after both.
struct GenderedWord {
    QStringView forms;
    QStringView name = forms;

    QString tag(ctOps mode) const;
    QString of(bool isWoman) const { return forms.toString().section(u'/', isWoman, isWoman); }
};
std::span<const GenderedWord> employeeWords();       // tags of ctPracDane
std::span<const GenderedWord> representativeWords(); // of ctFirma: who signs for it
