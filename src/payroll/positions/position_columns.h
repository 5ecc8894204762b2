#pragma once

#include "main/kept_for_company.h"
#include "payroll/lists/column_index.h"
#include "payroll/pay_list_components.h"
#include "platform/system/money.h"

class NotesOfEdit;

// One column of the current list, with the values of its current position. Hosts and the computation change
// the working values; the post stores what then differs from the stored ones.
struct PEType {
    struct Values {
        double Wz = 0;      // given
        Money Ww, Nom;      // computed, and before absences
        double Wsp = 0;     // the part that absences left
        quint8 Korekta = 0; // computedValueFixed, givenValueFixed
        friend bool operator==(const Values &, const Values &) = default;
    };

    ListColumn column;
    int I = 0; // the component or the system field
    QString Nazwa;
    int TypWz = 0, TypWw = 0, Prec = 2;
    bool Hidden = false;
    Values working, stored;
    bool sourced = false;   // the given value comes from elsewhere: nobody has fixed it
    bool automatic = false; // the computed value is computed
    bool typedIn = false;   // by a host since the values were read
    // The working values are those of a computation. On corrections they are differences, what is typed in
    // isn't.
    bool computed = false;
    Money byRule; // what a computation would have made of a system field that is fixed

    bool isSystemField() const { return column.kind == rpSystemowe; }
    Values valuesOf(int position) const; // that are stored
};

inline std::vector<PEType> arrPP; // in the order of the columns
inline int PPCount() { return int(arrPP.size()); }

class PositionColumns : public virtual PayListComponents {
public:
    // Builds arrPP for the current list, and fills it for the current position.
    void pzlstCreatePozListPolaT();
    // Fills it from the server; nothing when it was built for another list. A position that is being inserted
    // has no values.
    void pzlstUpdatePozListPolaT();
    void showStoredValues(); // the same, but computed values that nobody has stored still have to be
    // For whoever is about to use or change values: builds and fills what is not that of the current
    // position, and leaves alone what a host has typed in.
    void prepareColumns();
    bool columnsShowCurrentPosition();
    bool hasColumns() { return shown->built; }              // of a list of this company
    void forgetColumns() { *shown = {}; }                   // until they are built for somebody else
    void forgetColumnValues() { shown->position = nobody; } // they are stored, or will never be
    // The work may compute positions of another list than the one that a host still reads.
    void keepingColumns(const std::function<void()> &work);

    static bool JestPole(int IPole); // whether the list has the system field

    // Stores one component of the current position, at once. Its flags are cleared.
    void SetSkladnik(int ISkl, Money Nom, Money Wz, Money Ww, Money Wsp);

    static Money GetSysSQL(int IPoz, int IPole); // a stored system field; 0 when the position lacks it

private:
    static constexpr int nobody = -1; // 0 is a position that is being inserted
    struct Shown {
        bool built = false;
        int list = 0, position = nobody;
        ListLayout layout;
        std::pair<int, std::shared_ptr<NotesOfEdit>> comparedAt; // reading and edit of the list's row
    };
    void noteStored(ListColumn written, int position);
    bool isBuiltForCurrentList();
    int currentPosition() const;

    KeptForCompany<Shown> shown;
};
