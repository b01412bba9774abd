/*
 * Puts together the bytes of a WAV file from the fields a test sets. The values go into the header
 * unchecked, so that a test can also describe a clip that cannot exist, such as one with a rate of
 * 0.
 */
#pragma once

#include <string>

#include "masterdata/formats/ByteReader.h"

// A WAV file. `between` stands between the format and the samples, `more` at the end of the format.
struct TestWav {
  int channels = 1;
  int rate = 8000;
  int bits = 16;
  std::string samples = {};
  std::string more = {};
  std::string between = {};

  // The size counts the content alone, and odd content gets no padding: five bytes make a chunk of
  // 13.
  static std::string Chunk(std::string_view id, std::string_view content) {
    ByteWriter writer;
    writer.Bytes(id);
    writer.Int(static_cast<int32_t>(content.size()));
    writer.Bytes(content);
    return writer.Result();
  }

  std::string Bytes() const {
    const int frame = channels * bits / 8;
    ByteWriter format;
    format.UShort(1);
    format.UShort(static_cast<uint16_t>(channels));
    format.Int(rate);
    format.Int(rate * frame);
    format.UShort(static_cast<uint16_t>(frame));
    format.UShort(static_cast<uint16_t>(bits));
    format.Bytes(more);
    return Chunk("RIFF",
                 "WAVE" + Chunk("fmt ", format.Result()) + between + Chunk("data", samples));
  }

  static std::string OfLength(float seconds) {
    TestWav wav;
    wav.bits = 8;
    // In unsigned 8-bit samples 0x80 is the middle, hence silence. Half a second takes 4000 bytes.
    wav.samples = std::string(static_cast<size_t>(8000 * seconds), '\x80');
    return wav.Bytes();
  }
};
