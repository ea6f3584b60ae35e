/*
 * Runs the parts of one frame in a fixed order, so that each sees the finished work of those
 * before it. Input and arrived results come before the updates; routines and tweens follow them.
 * Layouts and labels come after creation and removal, to fit the objects that will be drawn.
 */
#include "engine/app/FrameLoop.h"

#include "engine/audio/AudioDevice.h"
#include "engine/core/Background.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/Pointer.h"
#include "engine/net/HttpRequest.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

void FrameLoop::RunFrame(double seconds) {
    Time::Advance(seconds);
    World::EnterRequestedScene();

    Input::Poll();
    Canvas::FollowScreen();
    Background::Deliver();
    HttpRequest::StepAll();
    Pointer::Dispatch();

    for (int i = 0; i < Time::FixedSteps(); i++) World::FixedUpdate();
    World::Update();
    Routines::Step();
    Tween::Step(Time::Delta());
    // Cleared only after updates, routines and tweens, so that all of them can still see this
    // frame's taps.
    Pointer::ClearTaps();

    Routines::StepEndOfFrame();
    World::StartNew();
    World::RemoveDestroyed();

    LayoutGroup::RebuildChanged();
    Label::BeforeDrawing();
    AudioDevice::Advance(Time::Delta());
}
