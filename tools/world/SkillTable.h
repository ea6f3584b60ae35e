#pragma once

class ContentSource;

// Turns skills/skills.json and its texts into the table "skills" and the string files with names and descriptions.
namespace SkillTable {

void Make(ContentSource& source);

}  // namespace SkillTable
