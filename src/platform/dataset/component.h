#pragma once

#include <QString>

#include <memory>
#include <vector>

// Anything that stands in a data module: tables, fields, data sources, connections. An owner deletes what it
// still owns when it goes; whoever deletes a component earlier takes it out of its owner's list.
class TComponent {
public:
    explicit TComponent(TComponent *owner = nullptr);
    virtual ~TComponent();
    TComponent(const TComponent &) = delete;
    TComponent &operator=(const TComponent &) = delete;

    QString Name;
    qint64 Tag = 0;

    TComponent *Owner() const { return owner; }
    // In order of creation.
    int ComponentCount() const { return int(owned.size()); }
    TComponent *Components(int index) const { return owned[size_t(index)]; }
    TComponent *FindComponent(QStringView name) const; // letter case ignored; none when there is none

    // It or an owner of it is on its way out. Handlers are silent then: they may belong to what is gone
    // already.
    bool Destroying() const;

protected:
    // Called first by the destructor of a class that others refer to: every ComponentPointer becomes empty
    // before the object is half gone.
    void beginDestruction();

private:
    template <typename T>
    friend class ComponentPointer;

    TComponent *owner;
    bool destroying = false;
    std::vector<TComponent *> owned;
    std::shared_ptr<TComponent *> self; // made for the first ComponentPointer
};

// A pointer to a component of somebody else's, empty again once that component is gone.
template <typename T>
class ComponentPointer {
public:
    ComponentPointer() = default;
    ComponentPointer(T *component) {
        if (!component)
            return;
        if (!component->self)
            component->self = std::make_shared<TComponent *>(component);
        target = component->self;
    }

    T *get() const { return target ? static_cast<T *>(*target) : nullptr; }
    operator T *() const { return get(); }
    T *operator->() const { return get(); }

private:
    std::shared_ptr<TComponent *> target;
};

// A module of tables and their rules. Modules are listed process-wide, in order of creation.
class TDataModule : public TComponent {
public:
    explicit TDataModule(TComponent *owner = nullptr);
    ~TDataModule() override;

    static const std::vector<TDataModule *> &all();
};
