/*
 * Turns the object on in a debug build or run and off otherwise, once, at the component's start.
 */
#include "app/devtools/XpTest.h"

#include "engine/Describe.h"
#include "engine/platform/Application.h"

namespace veloria {

VELORIA_COMPONENT(XpTest)

void XpTest::Describe(Type& type) { VELORIA_FIELDS(XpTest, xpTestIcon); }

void XpTest::Start() { xpTestIcon->SetActive(Application::IsDebug()); }

}  // namespace veloria
