#pragma once

#include "forms/addons/told_states.h"
#include "forms/x_form.h"
#include "foundation/addons/control_table.h"

#include <set>

// Controls that users and add-on programs put on a window, and their changes to those it has. Users' rows of
// CONTROLS join the entries of the add-ons in the table of controls that both programs share.
class AddonControls : public FormTopic {
public:
    explicit AddonControls(TXForm &form);

    void GetAddonControls();
    // Applies the entries to the controls that exist: their state, or with _Pos their place.
    void RefreshAddonControls(bool _Pos);
    void RefreshAddonMenus();
    enum Event { pressed = 1, released, clicked, formShown = 21, formClosed };
    // Tells every add-on of an event. One that doesn't take its messages misses this one.
    void SendControlMessage(const QString &control, int event, int WParam = 0, int LParam = 0,
                            const QString &SParam = {});

    void showing() override;
    void reshown() override { showing(); }
    void closed() override;

private:
    void dropEntriesOfDatabase();
    void loadRows(QStringView condition);
    void apply(const TControlInfo &entry, const QString &extensions);
    void create(const TControlInfo &entry, const QString &extensions);
    void adjust(QWidget &control, const TControlInfo &entry, const QString &extensions);
    QWidget *parentOf(const TControlInfo &entry);
    void moveToParent(QWidget &control, const TControlInfo &entry);

    void readControl(int what);
    void tellState(const QWidget &control, const TControlInfo &entry) const;
    void writeControl(int what);
    std::optional<TControlInfo> chosenEntry();

    // The entries that rows have filled, by window. Other programs overwrite the mark of such an entry.
    static inline std::map<QString, std::set<QString>> namesOfRows;
    static inline std::map<QString, ToldStates> toldStates; // by window, as the entries outlive it

    std::optional<ControlTable> table;
    std::array<QString, ControlTable::MAXCONTROLS + 1>
        arrExtControlInfo; // of the row at each place of the table
};
