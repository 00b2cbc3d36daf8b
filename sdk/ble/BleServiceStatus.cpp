#include "sdk/ble/BleServiceStatus.h"

namespace Molarix::Mobile::SDK {

BleServiceStatus::BleServiceStatus(BleGateway& gateway) : BleService(gateway) {
    SetServiceUuid(FullUuid("2202"));
    SetReadUuid(FullUuid("e628"));
}

}  // namespace Molarix::Mobile::SDK
