#pragma once

#include <QString>

#include <vector>

struct ProjectSource {
    QString path; // from the project's root: "src/tables/rado_table.h"
    QString text;
};

// The .cpp and .h files below a folder of the project, for tests that hold the sources against a rule.
std::vector<ProjectSource> projectSources(QStringView folder = u"src");

QString lineOf(const QString &text, qsizetype place); // "12: ", to begin a report with
bool isInComment(const QString &text, qsizetype place);
