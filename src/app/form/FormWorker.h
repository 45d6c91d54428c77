#pragma once

#include <functional>
#include <utility>

#include "base/java/JThread.h"
#include "core/Guard.h"
#include "core/Ref.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::form {

// Starts the work of a form on a worker. The form may close meanwhile; it lives until the work is done, and ends on the
// UI thread, to which its images and layouts belong:
//     StartFormWorker(Self().Cast<HttpForm>(), &HttpForm::Run);
template <class Form, class Work>
void StartFormWorker(Ref<Form> form, Work work) {
    JThread([form = std::move(form), work = std::move(work)]() mutable {
        const Guard giveBack([&] { UiThread::Run([&] { form = nullptr; }, true); });
        std::invoke(work, *form);
    }).Start();
}

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::StartFormWorker;
}
