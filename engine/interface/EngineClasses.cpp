#include "EngineClasses.h"

#include "AnimatedImage.h"
#include "AudioSource.h"
#include "Button.h"
#include "Canvas.h"
#include "Image.h"
#include "Label.h"
#include "LayoutGroup.h"
#include "ListView.h"
#include "SkeletonGraphic.h"
#include "Slider.h"
#include "TextField.h"
#include "Toggle.h"
#include "View.h"

void RegisterEngineClasses() {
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
