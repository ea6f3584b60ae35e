/*
 * Ties each engine component type to the text name under which ComponentClass knows it, in one
 * plain list that has to run before anything asks for these classes by name.
 */
#include "engine/interface/EngineClasses.h"

#include "engine/audio/AudioSource.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/interface/Button.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/ListView.h"
#include "engine/interface/Slider.h"
#include "engine/interface/TextField.h"
#include "engine/interface/Toggle.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/View.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"

void RegisterEngineClasses() {
    // The text is written out apart from the C++ type, so renaming a type leaves its registered
    // name as it was, while changing the text changes what the class is found by. A further engine
    // component needs its own line here and its header above.
    ComponentClass::Register<Canvas>("Canvas");
    ComponentClass::Register<Group>("Group");
    ComponentClass::Register<Mask>("Mask");
    ComponentClass::Register<View>("View");
    ComponentClass::Register<Image>("Image");
    ComponentClass::Register<Label>("Label");
    ComponentClass::Register<SkeletonGraphic>("SkeletonGraphic");
    ComponentClass::Register<AnimatedImage>("AnimatedImage");
    ComponentClass::Register<Button>("Button");
    ComponentClass::Register<Slider>("Slider");
    ComponentClass::Register<Toggle>("Toggle");
    ComponentClass::Register<TextField>("TextField");
    ComponentClass::Register<ListView>("ListView");
    ComponentClass::Register<LayoutGroup>("LayoutGroup");
    ComponentClass::Register<LayoutElement>("LayoutElement");
    ComponentClass::Register<AudioSource>("AudioSource");
}
