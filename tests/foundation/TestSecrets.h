#pragma once

#include "foundation/store/Secrets.h"

// Every secret that the game asks for, for tests that do not care what they are.
inline void UseTestSecrets() {
  Secrets::Use(
      "Secret.PlayerPrefs.AESKEY=a\nSecret.PlayerPrefs.AESIV=b\n"
      "Secret.SystemPrefs.AESKEY=c\nSecret.SystemPrefs.AESIV=d\n"
      "Secret.DataPrefs.AESKEY=e\nSecret.DataPrefs.AESIV=f\n"
      "Secret.LoadSaveManager.rgbKey=g\nSecret.LoadSaveManager.xorKey=H\n"
      "Secret.FileEncryptDecrypt.rgbIV=abcdefghijklmnop\n"
      "Secret.marloxCfs.CryptoKey=0123456789abcdef0123456789abcdef\n"
      "Secret.marloxCfs.CryptoIv=fedcba9876543210\n"
      "Secret.WebAPIEncDec.WEBAPI_AES_KEY=0123456789abcdefghijklmnopqrstuv\n"
      "Secret.WebAPIEncDec.WEBAPI_AES_IV=ABCDEFGHIJKLMNOP");
}
