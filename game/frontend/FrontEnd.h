#pragma once

// Makes the front end ready: to be called once, before start-up runs.
namespace FrontEnd {

void Register();

}  // namespace FrontEnd
