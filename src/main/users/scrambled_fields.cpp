#include "main/users/scrambled_fields.h"

#include "foundation/lib_codes.h"
#include "foundation/main_var.h"
#include "tables/rado_table.h"

void AddDecodeField(TField &Field) {
    const auto *table = dynamic_cast<const RADOTable *>(Field.DataSet());
    if (!Field.OnGetText)
        Field.OnGetText = DecodeGetText;
    if (!isScrambled(Field)) // each session of a process registers its fields anew
        MainVar::arrDecodeFields.push_back(
            {Field.FieldName, table ? table->_OutTableName : QString(), Field.OnGetText});
    MainVar::DecodeFieldsCount = int(MainVar::arrDecodeFields.size());
}

bool isScrambled(const TField &Field) {
    const auto *table = dynamic_cast<const RADOTable *>(Field.DataSet());
    return table && std::ranges::any_of(MainVar::arrDecodeFields, [&](const MainVar::TDecodeFields &secret) {
               return secret.FieldName == Field.FieldName && secret.TableName == table->_OutTableName;
           });
}

void DecodeGetText(TField &Sender, QString &Text, bool) { Text = DecodeStringEx(Sender.AsString()); }
