#include "platform/dataset/component.h"

#include <algorithm>

TComponent::TComponent(TComponent *owner) : owner(owner) {
    if (owner)
        owner->owned.push_back(this);
}

TComponent::~TComponent() {
    beginDestruction();
    while (!owned.empty()) // the last one first: it may use those before it
        delete owned.back();
    if (owner) {
        auto &siblings = owner->owned;
        siblings.erase(std::find(siblings.rbegin(), siblings.rend(), this).base() - 1);
    }
}

void TComponent::beginDestruction() {
    destroying = true;
    if (self)
        *self = nullptr;
}

bool TComponent::Destroying() const { return destroying || (owner && owner->Destroying()); }

TComponent *TComponent::FindComponent(QStringView name) const {
    const auto found = std::ranges::find_if(owned, [&](const TComponent *component) {
        return component->Name.size() == name.size() &&
               name.compare(component->Name, Qt::CaseInsensitive) == 0;
    });
    return found == owned.end() ? nullptr : *found;
}

namespace {

std::vector<TDataModule *> &dataModules() {
    static std::vector<TDataModule *> modules;
    return modules;
}

} // namespace

TDataModule::TDataModule(TComponent *owner) : TComponent(owner) { dataModules().push_back(this); }

TDataModule::~TDataModule() {
    beginDestruction();
    std::erase(dataModules(), this);
}

const std::vector<TDataModule *> &TDataModule::all() { return dataModules(); }
