#pragma once

#include <functional>
#include <string>

namespace sorel::varnu::util {

struct ForceRules;

// The text with what the rules of "force_translation.txt" match replaced. Their replacements are translated first.
std::string ApplyForceRules(const ForceRules& rules, const std::string& text,
                            const std::function<std::string(const std::string&)>& translate);

}  // namespace sorel::varnu::util
