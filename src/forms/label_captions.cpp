#include "forms/label_captions.h"

#include "forms/addons/control_values.h"
#include "foundation/edition.h"
#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <QLabel>

using namespace Qt::StringLiterals;

bool canReadCommonDatabase() { return !MainVar::mainErrorInBinTables && isConnected(commonDatabase); }

void LabelCaptions::showing() {
    if (!canReadCommonDatabase())
        return;
    try {
        ActivateLabels();
    } catch (const DatabaseError &) {
        if (!edition().showsWithoutCaptions)
            throw;
    }
}

void LabelCaptions::ActivateLabels() {
    const auto captions = selectRows(
        commonDatabase, u"SELECT [KEY], [VALUE] FROM LABELINIT WITH (NOLOCK) WHERE [SECTION]=:Form"_s,
        {{u"Form"_s, form.objectName()}});
    for (const TDataSet &row : captions)
        if (auto *label =
                qobject_cast<QLabel *>(form._MyFindControl(row.FieldByName(u"KEY").AsString())))
            setCaptionOfControl(*label, row.FieldByName(u"VALUE").AsString());
}

QString GetLabelFromDB(const QString &Section, const QString &key, const QString &DefName) {
    if (!isConnected(commonDatabase))
        return DefName;
    const auto caption = selectRows(
        commonDatabase,
        u"SELECT [VALUE] FROM LABELINIT WITH (NOLOCK) WHERE ([SECTION]=:Form) AND ([KEY]=:Label)"_s,
        {{u"Form"_s, Section}, {u"Label"_s, key}});
    return caption->Eof() ? DefName : caption->FieldByName(u"VALUE").AsString();
}
