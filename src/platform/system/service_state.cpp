/*
 * Runs systemctl for one service and turns its answer, lines of "property=value", into a number.
 * Anything that prevents a clear answer ends in -1: another computer, a failed start, a timeout, a
 * unit that is not loaded or a state missing from the table.
 */
#include "platform/system/service_state.h"

#include "platform/system/machine.h"

#include <QHash>
#include <QProcess>

using namespace Qt::StringLiterals;

int serviceState(const QString &machine, const QString &service) {
    QString name = machine;
    // "\\PC7" is compared as "PC7".
    name.remove(u'\\');
    if (!name.isEmpty() && name.compare(computerName(), Qt::CaseInsensitive) != 0)
        return -1;
    QProcess manager;
    // After "--" a service name that begins with a dash is not read as an option.
    manager.start(u"systemctl"_s, {u"show"_s, u"--property=LoadState,ActiveState"_s, u"--"_s, service});
    if (!manager.waitForFinished(5000))
        return -1;
    const QStringList answer = QString::fromUtf8(manager.readAllStandardOutput()).split(u'\n');
    // systemctl also reports an ActiveState for units that do not exist, so this has to be checked
    // first.
    if (!answer.contains(u"LoadState=loaded"_s))
        return -1;
    static const QHash<QString, int> states = {
        {u"ActiveState=inactive"_s, 1}, {u"ActiveState=failed"_s, 1},    {u"ActiveState=activating"_s, 2},
        {u"ActiveState=active"_s, 4},   {u"ActiveState=reloading"_s, 4}, {u"ActiveState=deactivating"_s, 3},
    };
    for (const QString &line : answer)
        if (const auto state = states.constFind(line); state != states.constEnd())
            return *state;
    return -1;
}
