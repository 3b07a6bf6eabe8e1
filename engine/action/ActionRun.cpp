/*
 * Plays one action on a node through a flat list of running parts. begin() lists a plain action or
 * lets a composite begin its own parts; passNextEnd() finishes the earliest part and asks the
 * composites above it what follows; moveTo() shows the rest at a given time. A composite driven
 * from outside goes through the same steps in an inner run. Code called by a part may cancel the
 * run, which is why `_over` is checked again after such calls.
 */
#include "engine/action/ActionRun.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/scene/Node.h"

namespace engine {

ActionRun::ActionRun(Action* action, Node* target, double time) : _action(action), _target(target), _time(time) {
    // Set before the start, as ActionManager::remove finds the run by the action's target.
    action->_target = target;
}

void ActionRun::start() {
    if (_started || _over) return;
    _started = true;
    begin(_action, nullptr, 0, 0);
    // A lead of 6 ms over a first part of 2 ms stops at 2 ms; the end itself is left to
    // passNextEnd.
    if (_time > 0 && !_over) moveTo(std::min(_time, getNextEnd()));
}

void ActionRun::begin(Action* part, CompositeAction* parent, size_t place, double time) {
    if (_over) return;
    if (auto* composite = dynamic_cast<CompositeAction*>(part)) {
        // Set by hand, as startWithTarget would open a second run for the composite.
        composite->_target = _target;
        composite->_parent = parent;
        composite->begin(*this, place, time);
        return;
    }
    const double end = time + std::max(0.0f, part->getDuration());
    _parts.insert(_parts.begin() + static_cast<ptrdiff_t>(place), {part, parent, time, end});
    part->startWithTarget(_target);
}

double ActionRun::getNextEnd() const {
    double next = std::numeric_limits<double>::infinity();
    for (const Part& part : _parts) next = std::min(next, part.end);
    return next;
}

void ActionRun::passNextEnd() {
    const RefPtr<Node> target = _target;
    const auto next =
        std::min_element(_parts.begin(), _parts.end(), [](const Part& a, const Part& b) { return a.end < b.end; });
    // A copy, since a cancel inside update or stop empties the list.
    const Part part = *next;
    const auto place = static_cast<size_t>(next - _parts.begin());

    part.action->update(1);
    if (_over) return;
    part.action->stop();
    if (_over) return;
    _parts.erase(_parts.begin() + static_cast<ptrdiff_t>(place));

    // What follows begins at the part's end, not at the frame's. A composite that is over counts
    // as an ended part of its own parent, so the loop climbs until one goes on.
    CompositeAction* parent = part.parent;
    while (parent && !parent->proceed(*this, place, part.end)) {
        parent->_target = nullptr;
        parent = parent->_parent;
    }
    if (!parent) _over = true;
}

void ActionRun::moveTo(double time) {
    const RefPtr<Node> target = _target;
    _time = time;
    for (size_t i = 0; i < _parts.size(); ++i) {
        const Part& part = _parts[i];
        if (part.start >= time) continue;
        // A part from 2 to 4 is at 0.5 when the time is 3.
        part.action->update(static_cast<float>((time - part.start) / (part.end - part.start)));
    }
}

void ActionRun::cancel() {
    if (_over) return;
    _over = true;
    for (const Part& part : std::exchange(_parts, {})) part.action->stop();
    _action->_target = nullptr;
}

void ActionRun::abandon() {
    _over = true;
    _parts.clear();
    _action->_target = nullptr;
}

void CompositeAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    _run = new ActionRun(this, target);
    _run->release();
    _run->start();
}

void CompositeAction::update(float progress) {
    // Held here, as a part may stop this action and so clear `_run`.
    const RefPtr<ActionRun> run = _run;
    // An ease may swing beyond the ends, but what has ended stays so.
    // The end is the end, whatever the parts' lengths add up to.
    const double time =
        progress >= 1 ? std::numeric_limits<double>::infinity() : std::max(progress, 0.0f) * getDuration();
    while (run->endsPartBy(time)) run->passNextEnd();
    if (!run->isOver()) run->moveTo(time);
}

void CompositeAction::stop() {
    if (const RefPtr<ActionRun> run = std::exchange(_run, nullptr)) run->cancel();
    Action::stop();
}

}  // namespace engine
