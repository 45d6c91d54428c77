/*
 * Follows the texture of an image through its life: decoded on use, given back when it is unused
 * for too long or a limit is passed, and decoded again where a source is kept. The fixture
 * ImageLife runs an application frame by frame, whose form draws image_ while draws_ is set, and
 * FramesToLive() counts until the texture goes. Tests without the fixture set the counts by hand,
 * or make and drop images, also on other threads.
 */
#include "graphics/image/Image.h"

#include <gtest/gtest.h>

#include "Swallowed.h"
#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "graphics/Painting.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

Bytes Png(int width, int height) { return host::Texture2D(width, height).EncodePng(); }

// Runs the frames of an application whose only form draws an image as long as it shall.
class ImageLife : public testing::Test {
protected:
    // The form's lambda reads image_, x_ and draws_ through this, so a test can change them
    // between frames. They are declared after application_, which is started in the body, when
    // they have their values.
    ImageLife()
        : application_([this] {
              const auto form = MakeRef<TraceForm>("a");
              form->draw = [this](Graphics& g) {
                  if (draws_) g.DrawImage(image_, x_, 0);
              };
              application_.forms.Push(form);
          }) {
        host::Clock::UseVirtual();
        application_.Start();
        application_.Run(3);
    }
    ~ImageLife() override { host::Loop::GetInstance().Finish(); }

    // How many frames pass until the texture is gone; -1 when it stays.
    int FramesToLive() {
        // A weak reference, since a counted one would keep alive the very texture whose end is
        // awaited.
        const Weak<host::Texture> texture = image_->GetImage();
        for (int frames = 1; frames < 100; frames++) {
            application_.Run(1);
            if (!texture) return frames;
        }
        return -1;
    }

    TestApplication application_;
    TestSurfaces surfaces_;
    Ref<Image> image_ = MakeRef<Image>(Png(20, 10));
    bool draws_ = false;
    float x_ = 0;
};

TEST_F(ImageLife, TexturesLiveWhileTheyAreDrawn) {
    image_->SetExpiration(true, 40);
    EXPECT_FALSE(image_->GetImage());
    EXPECT_EQ(image_->Width(), 20) << "the header says so";
    draws_ = true;
    // Sixty frames are more than the forty allowed, so the texture lasts because drawing renews
    // its time. Once drawing stops, it survives forty frames and goes in the next.
    application_.Run(60);
    EXPECT_TRUE(image_->GetImage());
    draws_ = false;
    EXPECT_EQ(FramesToLive(), 41);
    draws_ = true;
    application_.Run(1);
    EXPECT_TRUE(image_->GetImage()) << "decoded again";
    draws_ = false;
    image_->SetExpiration(false, 40);
    EXPECT_EQ(FramesToLive(), -1);
}

TEST_F(ImageLife, WhatCannotBeMadeAgainEndsWithItsTexture) {
    image_ = Image::CreateImage(4, 4);
    EXPECT_EQ(FramesToLive(), -1) << "locked until somebody says otherwise";
    image_->SetExpiration(true, 5);
    // Sets the image's count to the present one, so that the five frames are counted from here and
    // the texture goes in the sixth.
    image_->checkCount_ = Config::checkCount_;
    EXPECT_EQ(FramesToLive(), 6);
    EXPECT_TRUE(image_->IsDisposed());

    image_ = Image::Load(Png(4, 4));
    EXPECT_EQ(FramesToLive(), -1);
    image_->SetExpiration(true, 5);
    EXPECT_EQ(FramesToLive(), 6);
    EXPECT_TRUE(image_->IsDisposed());
}

TEST_F(ImageLife, TouchAreasLieWhereThePictureIsDrawn) {
    const Ref<TouchComponent> area = MakeRef<TouchComponent>();
    area->id = 7;
    area->value = 8;
    area->x = area->y = 5;
    area->width = area->height = 10;
    image_->AddTouchTask(Image::TouchTask(*surfaces_.view, area));
    draws_ = true;
    // The area lies at 5 within the picture and the picture at 100, so it has to show up at 105.
    x_ = 100;
    application_.Run(1);
    const Ptr<TouchComponent> shown = surfaces_.view->GetComponent(7, 8);
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->x, 105);
    EXPECT_EQ(shown->y, 5);
    EXPECT_EQ(shown->width, 10);
    EXPECT_EQ(area->hasCount, 1);
    image_->Dispose();
    EXPECT_EQ(area->hasCount, 0);
}

TEST_F(ImageLife, SomeAreMadeLater) {
    const Ref<Image> made = Image::CreateImage(3, 2);
    image_ = Image::CreateAsyncImage([&] { return made; });
    // Nothing has been taken over yet, so there is no width.
    EXPECT_EQ(image_->Width(), 0);
    draws_ = true;
    application_.Run(3);
    EXPECT_EQ(image_->Width(), 3);
    made->Dispose();
    EXPECT_TRUE(image_->GetImage()) << "each keeps the texture for itself";
}

TEST(Image, WhatCannotBeReadIsNotTriedAgain) {
    ExpectSwallowed("A picture can't be read");
    Painting picture;
    const Ref<Image> image = MakeRef<Image>(Png(4, 4));
    // Forty bytes hold the PNG signature and the header chunk, 33 bytes together, so the size can
    // be read but the pixels can't.
    image->src_.Resize(40);  // the rest of the file is missing
    picture.G().DrawImage(image, 0, 0);
    EXPECT_FALSE(image->GetImage());
    EXPECT_THROW(image->Use(), FormatException);

    const Bytes file = Png(4, 4);
    std::copy(file.begin(), file.begin() + 40, image->src_.begin());
    picture.G().DrawImage(image, 0, 0);
    EXPECT_FALSE(image->GetImage());
    image->src_ = file;
    picture.G().DrawImage(image, 0, 0);
    EXPECT_TRUE(image->GetImage()) << "another source is another chance";
}

TEST(Image, LimitsGiveBackTheOldestFirst) {
    const auto load = [](int checkCount, int side) {
        const Ref<Image> image = MakeRef<Image>(Png(side, side));
        image->Use();
        // Written after Use(), so that nothing done while loading can change it.
        image->checkCount_ = checkCount;
        return image;
    };
    Config::checkCount_ = 10;
    const Ref<Image> images[] = {load(9, 10), load(9, 20), load(3, 10), load(10, 10)};
    const auto loaded = [&] {
        std::string all;
        for (const Ref<Image>& image : images) all += image->GetImage() ? '#' : '.';
        return all;
    };
    // The present count is 10, so the third image with its 3 is the oldest and goes when the fifth
    // makes one too many.
    Image::SetSourceImageMaxCount(4);
    const Ref<Image> fifth = load(10, 10);
    EXPECT_EQ(loaded(), "##.#");
    Image::SetSourceImageMaxCount(0);
    // Loaded are 100 + 400 + 100 + 100 pixels, and the sixth adds 100. The first two are equally
    // old at 9; giving back the 400 leaves 400, which is within the limit.
    Image::SetSourceImageMaxPixels(500);
    const Ref<Image> sixth = load(10, 10);
    EXPECT_EQ(loaded(), "#..#") << "of the same age the larger one";
    Image::SetSourceImageMaxPixels(0);
}

TEST(Image, ADroppedImageIsGone) {
    const size_t before = Image::All().size();
    const Ref<Image> image = MakeRef<Image>(Png(4, 4));
    {
        const Ref<Image> other = Image::CreateImage(4, 4);
        EXPECT_EQ(Image::All().size(), before + 2);
    }
    EXPECT_EQ(Image::All().size(), before + 1);
    // Disposing takes the image out of the list though the test still holds it, and using it
    // afterwards decodes nothing.
    image->Dispose();
    EXPECT_EQ(Image::All().size(), before);
    image->CheckUse();
    EXPECT_FALSE(image->GetImage());
}

TEST(ImageThreads, ImagesAreMadeAndDroppedAnywhere) {
    const size_t before = Image::All().size();
    for (int worker = 0; worker < 4; worker++) {
        JThread([] {
            for (int i = 0; i < 200; i++) {
                const Ref<Image> image = MakeRef<Image>(MakeRef<host::Texture2D>(2, 2));
                image->SetExpiration(true, 1);
            }
        }).Start();
    }
    for (int i = 0; i < 200; i++) Image::UnuseExpirationImages();
    // The count is right only after the workers have ended and dropped their last images.
    EXPECT_TRUE(host::Thread::WaitForAll(10000));
    EXPECT_EQ(Image::All().size(), before);
}

}  // namespace
}  // namespace sorel
