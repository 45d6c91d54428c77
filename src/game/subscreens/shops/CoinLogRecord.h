#pragma once

#include <optional>

#include "codec/ISerializable.h"
#include "codec/SecureNumber.h"
#include "core/Array.h"

namespace sorel::game {

// A row of the medal history, for streams that carry records. The player's own save holds plain rows.
class CoinLogRecord : public ISerializable {
public:
    void Serialize(java::io::OutputStream& stream) const override;
    void Deserialize(java::io::InputStream& stream) override;

    SecureInt Type;  // SubForm::GET_COIN_TYPE
    SecureInt Before, After;
    SecureLong Time;  // milliseconds since 1970
    std::optional<Array<SecureInt>> Params;
};

}  // namespace sorel::game
