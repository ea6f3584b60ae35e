#pragma once

#include <string_view>

#include "engine/core/Ref.h"
#include "engine/core/Routine.h"

class Object;
class ComponentClass;

// What makes an object do something. A component is written as a class that overrides the hooks it needs, declares its
// fields once (see Fields.h), and is registered by name, so that layout files can carry it.
//
// The hooks come in this order: Created once, when its object first is active; Enabled; Started once, after the code
// that created it has returned and before the first Update; Update every frame while it is enabled and its object
// active; Disabled; Destroyed. What is activated during an update gets its first Update in the next frame. From a call
// of Destroy on, the component begins nothing new: no hook, callback, timer, routine step, click or answer.
class Component : public Handled {
  public:
    Component() = default;

    Object& Owner() const { return *owner_; }
    // Shortcuts to the owner's.
    class Rectangle& Rect() const;

    // Its own switch: off means no update and nothing drawn, while the object stays active.
    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;
    // Nothing is updated, drawn or clicked before.
    bool HasStarted() const { return started_; }

    // Removes this component alone at the end of the frame.
    void Destroy();
    bool IsDestroyed() const;  // also true when its object is

    // The class it was registered as; none for classes that no layout file names.
    virtual const ComponentClass* GetClass() const { return nullptr; }

    // Routines of this component. The function, with all it has captured, is kept for as long as the routine runs.
    // Starting one under a name stops the earlier one of that name.
    template <class F>
    requires std::is_invocable_r_v<Routine, F> RoutineHandle Start(F make, std::string_view name = "") {
        return Routines::StartFor(this, std::function<Routine()>(std::move(make)), name);
    }
    RoutineHandle Start(Routine routine, std::string_view name = "") {
        return Routines::StartFor(this, std::move(routine), name);
    }

    virtual void Created() {}
    virtual void Started() {}
    virtual void Update() {}
    virtual void FixedUpdate() {}
    virtual void Enabled() {}
    virtual void Disabled() {}
    virtual void FocusChanged(bool focused) { (void)focused; }
    virtual void Destroyed() {}

    // Updates run by this number, then by age. A class hides it with its own to come earlier (below 0) or later.
    static constexpr int UpdateOrder = 0;

  private:
    friend class Object;
    friend class World;
    friend class UpdateList;

    // Runs Created, Enabled or Disabled if the object's state and its own ask for it.
    void RefreshCreated();
    void RefreshEnabled();

    Object* owner_ = nullptr;
    uint64_t age_ = 0;
    uint32_t enabledIn_ = 0;  // the update pass during which it was enabled
    int order_ = 0;
    bool enabled_ = true;
    bool created_ = false;
    bool started_ = false;
    bool hooksEnabled_ = false;  // Enabled has run and Disabled has not
    bool destroyed_ = false;     // alone, not with its object
    bool updates_ = false;       // its class has an Update of its own
    bool fixedUpdates_ = false;
    bool inUpdates_ = false;  // already in the world's list
    bool inFixedUpdates_ = false;
};
