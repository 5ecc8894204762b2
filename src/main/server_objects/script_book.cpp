/*
 * Builds scripts by including named pieces of text in each other. The embedded files are parsed
 * once, at the first expansion, into a table of sections; expand then fills in the arguments of a
 * section and calls itself for each reference left in the text. An unknown name or a wrong number
 * of arguments throws. Sections must not include each other in a circle, as nothing would end the
 * recursion.
 */
#include "main/server_objects/script_book.h"

#include "platform/system/exception.h"

#include <QDir>
#include <QFile>

using namespace Qt::StringLiterals;

namespace {

struct Section {
    QStringList parameters;
    QString text;
};

constexpr QStringView heading = u"--: ", separator = u", ", opening = u"$(";

QHash<QString, Section> readSections() {
    QHash<QString, Section> sections;
    for (const QFileInfo &entry : QDir(u":/data"_s).entryInfoList({u"server_*.sql"_s})) {
        QFile file(entry.filePath());
        if (!file.open(QFile::ReadOnly | QFile::Text))
            throw Exception(file.fileName() + u": "_s + file.errorString());
        QString name;
        for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n')) {
            if (line.startsWith(heading)) {
                QStringList words = line.mid(heading.size()).split(separator.toString());
                name = words.takeFirst();
                // A heading that occurs again, even in another file, replaces the parameters but
                // adds to the text already collected.
                sections[name].parameters = words;
            } else if (!name.isEmpty() && !line.startsWith(u"--")) {
                sections[name].text += line + u'\n';
            }
        }
    }
    return sections;
}

// All lines of an included text begin below its first one, so that it reads well on the server too.
void appendAligned(QString &script, QString included) {
    // With "SET @V = " as the last line so far this is 9, and further lines of the included text
    // get 9 blanks.
    const qsizetype column = script.size() - script.lastIndexOf(u'\n') - 1;
    script += included.replace(u'\n', u'\n' + QString(column, u' '));
}

} // namespace

QString ScriptBook::expand(const QString &name, const QStringList &arguments) const {
    static const QHash<QString, Section> sections = readSections();
    // A given text wins over a section of the same name and is returned as it stands.
    if (given.contains(name))
        return given[name];
    const auto section = sections.find(name);
    if (section == sections.end() || section->parameters.size() != arguments.size())
        throw Exception(u"The library has no script %1 with %2 parameters"_s.arg(name).arg(arguments.size()));

    QString text = section->text.trimmed();
    // Parameters go first, or the loop below would take $(Day) for a section called Day. It also
    // lets a section hand its own argument on inside another reference.
    for (qsizetype i = 0; i < arguments.size(); ++i)
        text.replace(opening.toString() + section->parameters[i] + u')', arguments[i]);

    QString script;
    qsizetype done = 0;
    for (qsizetype start; (start = text.indexOf(opening, done)) >= 0;) {
        script += text.mid(done, start - done);
        const QString reference = text.mid(start + opening.size()).section(u')', 0, 0);
        const QStringList words = reference.split(separator.toString());
        appendAligned(script, expand(words.first(), words.mid(1)));
        done = start + opening.size() + reference.size() + 1;
    }
    return script + text.mid(done);
}
