// The change log: a row of USERLOG for each insert, change and deletion made in a window.

#include "foundation/main_var.h"
#include "tables/column_rights.h"
#include "tables/field_crypt.h"
#include "tables/rado_edit_support.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

namespace {

bool isSecret(const TField &field) { return isMarkedForCoding(field) || holdsPassword(field); }

QString line(const QString &name, const QString &value) { return name + u'%' + value + u"\r\n"_s; }

} // namespace

bool RADOTable::logsChanges() const {
    return mainUserDBLog && (_LFormHandle != 0 || FLFormVisible) &&
           (FindField(u"X_I") || !SecondaryIdeField.isEmpty());
}

int RADOTable::loggedIde() const {
    return integerOf(SecondaryIdeField.isEmpty() ? u"X_I"_s : SecondaryIdeField);
}

int RADOTable::GetMasterIde() const {
    const RADOTable *master = MasterTable();
    return master ? master->currentKey().toInt() : 0;
}

// Changes of the program's version are logged in full, whoever makes them.
QString RADOTable::loggedValues() const {
    QString lines;
    if (LogRecord || Name == u"VersionT")
        for (const TField *field : Fields())
            if (field->FieldKind == TFieldKind::Data && !isBulky(*field) && !isSecret(*field))
                lines += line(u"Data_"_s + field->FieldName, field->AsString());
    return lines;
}

void RADOTable::CreateTableLog(int Ide, int Mode, int F7, int MasterIde) {
    writeLog(Ide, Mode, F7, MasterIde, Mode == loggedDelete ? QString() : loggedValues());
}

void RADOTable::writeLog(int Ide, int Mode, int F7, int MasterIde, const QString &Values) {
    if (mainUserIde == 0 && Name != u"VersionT")
        return;
    try {
        QString lines = line(u"Table"_s, _OutTableName);
        if (!_Bin)
            lines += line(u"FirmaIde"_s, QString::number(mainFirmaIde));
        lines += line(u"Ide"_s, QString::number(Ide));
        lines += line(u"Rec.owner"_s, F7 >= 1 ? Lib::GetUserName(F7) + u" (%1)"_s.arg(F7) : QString());
        if (MasterIde > 0)
            lines += line(u"MasterIde"_s, QString::number(MasterIde));
        AddUserLogRow(u"F%1"_s.arg(Mode), lines + Values, firmOf(_Bin));
    } catch (const Exception &) {
        // The change is made; a log that can't be written must not report it as failed.
    }
}
