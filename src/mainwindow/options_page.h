#pragma once

/// The pages of the options by what they are about.
enum class OptionsPage
{
    Engine,
    Downloads,
    Chat,
    General,
    Groups,
};
