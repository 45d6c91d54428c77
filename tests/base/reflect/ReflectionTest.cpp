/*
 * Registers a small class family under text names and then reads, writes and calls it through
 * those names alone. The registrations are namespace constants, so they are in place before a test
 * runs. The tests cover lookup by name and argument type, the messages for failed lookups, and the
 * resetting of changed fields. Static fields of Boat are shared by the whole process, so what one
 * test does to them can be seen by the next.
 */
#include <gtest/gtest.h>

#include "base/reflect/FieldInitializer.h"
#include "base/reflect/ReflectionUtil.h"
#include "base/reflect/Register.h"
#include "host/draw/Texture2D.h"
#include "storage/ResourceManager.h"

namespace sorel {
namespace {

struct Painted {
    // The virtual destructors make the bases polymorphic, so the whole object can be found from a
    // pointer to one base.
    virtual ~Painted() = default;
    int color = 7;
};

struct Vehicle {
    virtual ~Vehicle() = default;
    int seats = 2;
};

// Painted comes first so that the Vehicle part does not start at the boat's address. A lookup that
// forgets to adjust the pointer would then touch the wrong memory.
struct Boat : Painted, Vehicle {
    enum class Rig { SLOOP, KETCH };

    inline static int count = 1;
    inline static Ref<ResourceManager> pictures;
    inline static const int LIMIT = 9;
    std::string name = "a";
    Array<int> cargo = {1, 2};
    Ref<Boat> tender;
    int speed = 0;
    int secret = 0;

    float Knots() const { return static_cast<float>(speed) / 2; }
    // Knots are half of speed: setting 3 stores 6.
    void SetKnots(float knots) { speed = static_cast<int>(knots * 2); }
    int Sail(int miles) { return speed += miles; }
    std::string Hail(const std::string& other) const { return name + " to " + other; }
    static int Launch() { return ++count; }
};

const auto VEHICLE = Register<Vehicle>("harbour.Vehicle", "harbour").Field("seats", &Vehicle::seats);
const auto RIG = Register<Boat::Rig>("harbour.Boat+Rig", "harbour");
// Painted is left out on purpose of the registered bases. NonPublic belongs to the field named
// just before it, secret. Two names are used twice, speed for a field and a property, Sail for two
// methods, so that types have to decide.
const auto BOAT = Register<Boat>("harbour.Boat", "harbour")
                      .Base<Vehicle>()
                      .Field("count", &Boat::count)
                      .Field("pictures", &Boat::pictures)
                      .Field("LIMIT", &Boat::LIMIT)
                      .Field("name", &Boat::name)
                      .Field("cargo", &Boat::cargo)
                      .Field("tender", &Boat::tender)
                      .Field("speed", &Boat::speed)
                      .Field("secret", &Boat::secret)
                      .NonPublic()
                      .Property("speed", &Boat::Knots, &Boat::SetKnots)
                      .Method("Sail", &Boat::Sail)
                      .Method("Sail", &Boat::Hail)
                      .Method("Launch", &Boat::Launch);

using Arguments = std::vector<std::any>;

TEST(Reflection, SetsFieldsAndCallsMethodsByName) {
    Boat boat;
    Vehicle* const vehicle = &boat;  // not at the boat's address
    ReflectionUtil::SetValue(vehicle, "name", "Gull");
    ReflectionUtil::SetValue(&boat, "seats", 5);
    // SetKnots turns 3.0 into speed 6, which is why the int read below gives 6 and the float read
    // gives 3.
    ReflectionUtil::SetValue(&boat, "speed", 3.0F);  // no int, so it goes to the property
    EXPECT_EQ(boat.seats, 5);
    // Guards the neighbouring base: a write to seats at a wrong offset could land here.
    EXPECT_EQ(boat.color, 7);
    EXPECT_EQ(ReflectionUtil::GetValue<int>(&boat, "speed"), 6);
    EXPECT_EQ(ReflectionUtil::GetValue<float>(&boat, "speed"), 3);
    // A signature in the name picks one overload, 6 + 4 = 10. Without it the argument decides, so
    // the text below reaches Hail.
    EXPECT_EQ(ReflectionUtil::Invoke<int>(&boat, "Sail(int)", Arguments{4}), 10);
    EXPECT_EQ(ReflectionUtil::Invoke<std::string>(&boat, "Sail", Arguments{"Tern"}), "Gull to Tern");
    ReflectionUtil::Invoke("harbour.Boat", "Launch");
    // The assembly may stand in brackets before the class name, and blanks after it are ignored.
    // Launch has raised count from 1 to 2.
    EXPECT_EQ(ReflectionUtil::GetValue<int>("[harbour]  harbour.Boat", "count"), 2);
    // The nested enum is found with a dot although it was registered with a plus sign.
    EXPECT_EQ(std::any_cast<Boat::Rig>(ReflectionUtil::GetEnum("harbour.Boat.Rig", 1)), Boat::Rig::KETCH);

    const auto texture = MakeRef<host::Texture2D>(2, 2);
    ReflectionUtil::Invoke("Host.ImageConversion", "Resize", Arguments{texture, 4, 8});
    EXPECT_EQ(texture->Height(), 8);
}

TEST(Reflection, NamesWhatItDoesNotFind) {
    Boat boat;
    // Each case expects the message for the last thing looked for. A const field cannot be written
    // and an instance field cannot be read without an object, so both end as a property that was
    // not found. Two arguments fit neither Sail.
    const std::pair<std::function<void()>, std::string> CASES[] = {
        {[] { ReflectionUtil::GetType("port.Boat"); }, "DLLが見つかりません:port"},
        {[] { ReflectionUtil::GetType("harbour.Raft"); }, "クラスが見つかりません:harbour.Raft"},
        {[] { ReflectionUtil::GetField(ReflectionUtil::GetType("harbour.Boat"), "secret"); },
         "フィールド名が見つかりません:harbour.Boat.secret"},
        {[] { ReflectionUtil::SetValue("harbour.Boat", "LIMIT", 1); },
         "プロパティ名が見つかりません:harbour.Boat.LIMIT"},
        {[] { ReflectionUtil::GetValue<int>("harbour.Boat", "seats"); },
         "プロパティ名が見つかりません:harbour.Boat.seats"},
        {[&] {
             ReflectionUtil::Invoke(&boat, "Sail", Arguments{{}, {}});
         },
         "メソッド名が見つかりません:harbour.Boat.Sail"},
    };
    for (const auto& [call, message] : CASES) {
        try {
            call();
            // Reached only if the call did not throw; the loop then goes on with the next case.
            ADD_FAILURE() << message;
        } catch (const Exception& e) {
            EXPECT_EQ(e.Message(), message);
        }
    }
}

TEST(FieldInitializer, PutsChangedFieldsBackAndSaysWhich) {
    Boat boat;
    const varnu::util::Type& type = ReflectionUtil::GetType("harbour.Boat");
    // An object and a type are handled apart: the first call covers the fields of this boat, the
    // second the static ones.
    FieldInitializer::Execute(&boat);
    FieldInitializer::Execute(type);
    boat.name = "b";
    boat.cargo[1] = 5;
    boat.tender = MakeRef<Boat>();
    Boat::count = 4;
    // The local reference keeps the manager alive after the static field is cleared, so its
    // content can still be looked at.
    const Ref<ResourceManager> pictures = Boat::pictures = MakeRef<ResourceManager>();
    pictures->img = Array<Ref<varnu::ui::Image>>(1);

    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    FieldInitializer::Execute(&boat);
    // The second call finds nothing changed and null is accepted; neither may log, since the
    // report must be the end of the captured text.
    FieldInitializer::Execute(&boat);
    FieldInitializer::Execute(nullptr);
    const std::string log = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    // Three fields differ, hence (3). The array was changed in place, so it is shown once and not
    // as an old and a new value.
    EXPECT_TRUE(
        log.ends_with("[RESTORE FIELDS]  Boat (3)\n"
                      "string          : name                 ( b ⇒ a )\n"
                      "int32[]         : cargo                ( {1, 2} )\n"
                      "Boat            : tender               ( Boat ⇒ null )\n"))
        << log;
    EXPECT_EQ(boat.cargo[1], 2);
    // Resetting the object leaves static fields alone; it takes the type to bring count back to 1.
    EXPECT_EQ(Boat::count, 4);

    FieldInitializer::Execute(type);
    EXPECT_EQ(Boat::count, 1);
    EXPECT_FALSE(Boat::pictures);
    // Resetting a static ResourceManager field also empties the images of the manager it pointed
    // to.
    EXPECT_TRUE(pictures->img.empty());
}

}  // namespace
}  // namespace sorel
