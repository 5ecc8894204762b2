#pragma once

#include "documents/engine/tags.h"
#include "documents/tag_categories.h"
#include "documents/template_components.h"
#include "foundation/pictures/bitmap.h"

#include <functional>
#include <initializer_list>

// Where a category counts: a template may loop over it; documents fill its tags.
enum ctlOps { ctlDoc, ctlData };

// Which categories the template at hand uses, and over which it loops.
struct UsedCategories {
    ctSet data, loops;
};
enum class TagNames { byLabel, byField, byRowAndField };
struct FilledRows {
    TagNames names = TagNames::byLabel;
};

// The tags that all documents share: fields of the system's tables, by category, and the system's own for
// colours, fonts and boxes.
class SharedTags : public virtual TemplateComponents {
public:
    SharedTags();

    TagTable CommonTags, SystemTags;
    ctSet DocCollection, DataCollection;

    // With a picture for menus, of which the upper left 16 by 16 points are taken.
    void AddToCollection(ctOps mode, std::initializer_list<ctlOps> Collection,
                         const Bitmap *Picture = nullptr);
    std::vector<Bitmap> ctBitmaps; // by category; fuchsia is transparent

    // --- Declaring; a name that is taken stays as it is ---

    void forgetCommonTags(); // with the collections
    void NewCommonTag(const QString &Name, const QString &Desc = {}, bool _Visible = true);
    void PrepareCommonTagsFromFields(ctOps mode, const TDataSet &Table);
    void PrepareCommonTagsFromNothing(ctOps mode);                         // 00 to 99
    void PrepareCommonTagsFromNothingTemp(ctOps mode, int Rows, int Cols); // 00_00 …
    void PrepareCommonTagsFromRecords(ctOps mode, const QString &FieldName, RADOTable &Table);
    void SortCommonTags() { CommonTags.sortByAlphabet(); }

    // --- Values; a tag that isn't declared is passed over ---

    void ClearCommonTagsValues() { CommonTags.clearValues(); }
    void SetCommonTagValue(const QString &TagName, const TagText &TagValue, const QString &EmptyString = {});
    void SetCommonTagAValue(const QString &TagName, const TagText &TagValue, const QString &EmptyString = {});

    // The fields of a table's rows as the tags of the category: of the current row, and for loops of all.
    void SetCommonTagsValues(ctOps mode, RADOTable &Table, const UsedCategories &used,
                             const FilledRows &rows = {});
    // Of a query. It knows no rights on columns and no fields of users.
    void SetCommonTagsValues(ctOps mode, TDataSet &DataSet, const UsedCategories &used,
                             const FilledRows &rows = {});

    // The catalogue of documents sets them: what fills the tags for a template, and what adds to a record's.
    std::function<void(const QStringList &Lines, const ctSet &CommonTagsCollection)> SetCommonValues;
    std::function<void(ctOps mode, RADOTable &Table, bool OnlyCurrentRecord)> SetAdditionalCommonTags;

    void SetSystemTagValue(const QString &TagName, const QString &TagValue);
    void SetSystemTagValues(); // colours and pictures, as settings may have changed

private:
    void PrepareSystemTags();

    struct RowTags;
    void fillRow(const RowTags &row);
    void fillRows(RowTags row, bool isLooped, const std::function<void()> &filled);
};

// "#P_Nazwisko_i_imię#": blanks are written "_".
QString commonTagName(ctOps mode, const QString &label);
QString commonTagName(ctOps mode, int number);
QString commonTagName(ctOps mode, int row, int number);
// A calculated row number and labels with "@" are for windows only.
bool isShownInTags(const TField &field);
// What a field's tag is called after its label; none for fields that no template shows.
std::optional<QString> labelInTag(const TField &field);
