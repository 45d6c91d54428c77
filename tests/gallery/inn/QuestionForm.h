#pragma once

#include "gallery/inn/Inn.h"
#include "text/layout/TextLayout.h"

namespace sorel::gallery {

// A guest asks for a room: a dialog above the list, whose text types itself.
class QuestionForm : public FormBase {
public:
    QuestionForm(Inn& inn, Inn::Guest& guest) : FormBase(3), inn_(inn), guest_(guest) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool CheckMainWindow() override { return false; }

private:
    Inn& inn_;
    Inn::Guest& guest_;
    TextLayout request_;
};

}  // namespace sorel::gallery
