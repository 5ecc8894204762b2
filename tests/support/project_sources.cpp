/*
 * Reads the project's sources for tests that search them, and turns a position in a text into a
 * line number or an answer whether a comment precedes it. Paths are relative to the project's
 * root, which is the parent of the tests' folder.
 */
#include "support/project_sources.h"

#include "support/test_data.h"

#include <QDir>
#include <QDirIterator>
#include <QFile>

#include <stdexcept>

using namespace Qt::StringLiterals;

std::vector<ProjectSource> projectSources(QStringView folder) {
    const QDir project(testData(u".."));
    std::vector<ProjectSource> sources;
    for (QDirIterator found(project.filePath(folder.toString()), {u"*.cpp"_s, u"*.h"_s}, QDir::Files,
                            QDirIterator::Subdirectories);
         found.hasNext();) {
        QFile file(found.next());
        if (!file.open(QIODevice::ReadOnly))
            throw std::runtime_error("can't read " + file.fileName().toStdString());
        sources.push_back({project.relativeFilePath(file.fileName()), QString::fromUtf8(file.readAll())});
    }
    // A misspelt folder would otherwise let every rule pass over nothing.
    if (sources.empty())
        throw std::runtime_error("no sources in " + folder.toString().toStdString());
    return sources;
}

QString lineOf(const QString &text, qsizetype place) {
    // Counts the line ends before the place: in "a\nb", place 2 gives "2: ".
    return u"%1: "_s.arg(QStringView(text).first(place).count(u'\n') + 1);
}

bool isInComment(const QString &text, qsizetype place) {
    const QStringView before = QStringView(text).first(place);
    // On the first line lastIndexOf() gives -1, so the slice begins at 0.
    return before.sliced(before.lastIndexOf(u'\n') + 1).contains(u"// ");
}
