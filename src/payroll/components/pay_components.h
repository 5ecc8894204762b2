#pragma once

#include "payroll/components/component_definition.h"
#include "payroll/kept_rows.h"
#include "payroll/pay_definition_components.h"

// SKLADNIK: the firm's pay components, each with its formulas and the codes that say where its value comes
// from and into which bases and totals it goes.
class PayComponents : public virtual PayDefinitionComponents {
public:
    PayComponents();

    // From memory: no statement is sent and no table moves.
    ComponentDefinitions components() { return *definitions.get(); }
    std::shared_ptr<const ComponentDefinition> component(int id); // none when there is no such component
    bool IsSkladnik(const QString &nazwa);

    bool PobieracDaneZDanychDoNaliczen(const ComponentDefinition &component, int IGrupa);

    // The same questions, of the current row of SkladnikT.
    bool PobieracDaneZDanychDoNaliczen(int IGrupa) {
        return PobieracDaneZDanychDoNaliczen(current(), IGrupa);
    }
    bool PobieracDaneZAngazu(int iAngaz) const { return current().PobieracDaneZAngazu(iAngaz); }
    bool ZGrupyDanychDoNalicz(int iGrupa) const { return current().ZGrupyDanychDoNalicz(iGrupa); }
    bool SklWchodziDoZbiorowki(int number) const { return current().SklWchodziDoZbiorowki(number); }
    bool SklWchodziDoWynagrodzenia(int number) const { return current().SklWchodziDoWynagrodzenia(number); }
    bool SklWchodziDoZestKoszt(int number) const { return current().SklWchodziDoZestKoszt(number); }

    void DefaultRSK(int RSK); // gives the row being edited the codes that are usual for that kind

    bool Sem_SkladnikAfterPost = false; // a post leaves the items of the reports as they are

protected:
    void lookForChangedComponents() { definitions.lookAtCounter(); }

private:
    ComponentDefinition current() const { return ComponentDefinition::ofRow(*SkladnikT); }
    ComponentDefinitions readComponents();
    void SkladnikTBeforeOpen();
    void keepWhatListsPay();
    void SkladnikTAfterOpen();
    void SkladnikTAfterPost();
    void requeryLookup();
    void SkladnikTPostError(TDataSet &DataSet, const DatabaseError &E, TDataAction &Action);

    KeptRows<ComponentDefinitions> definitions{*SkladnikT, [this] { return readComponents(); }};
};
