#include "FrameLoop.h"

#include "AudioDevice.h"
#include "Background.h"
#include "Canvas.h"
#include "HttpRequest.h"
#include "Input.h"
#include "Label.h"
#include "LayoutGroup.h"
#include "Pointer.h"
#include "Routine.h"
#include "Time.h"
#include "Tween.h"
#include "World.h"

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
    Pointer::ClearTaps();

    Routines::StepEndOfFrame();
    World::StartNew();
    World::RemoveDestroyed();

    LayoutGroup::RebuildChanged();
    Label::BeforeDrawing();
    AudioDevice::Advance(Time::Delta());
}
