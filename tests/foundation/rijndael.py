#!/usr/bin/env python3
"""A second Rijndael, written for clearness, that gave the values in CipherTest.cpp.

Blocks are matrices of 4 rows; every step is done as the cipher's definition words it, without tables.
`rijndael.py KEY IV TEXT` (hexadecimal) prints the text enciphered in CBC mode with PKCS#7 fill. The size
of the IV is that of the blocks; with 16 bytes this is AES, which OpenSSL can confirm.
"""
import sys


def times(a, b):
    product = 0
    for bit in range(8):
        if b >> bit & 1:
            product ^= a << bit
    for bit in range(14, 7, -1):
        if product >> bit & 1:
            product ^= 0b100011011 << (bit - 8)
    return product


def substitute(byte):
    inverse = next((x for x in range(256) if times(byte, x) == 1), 0)
    result = 0
    for i in range(8):
        bit = 0x63 >> i & 1
        for other in (i, i + 4, i + 5, i + 6, i + 7):
            bit ^= inverse >> other % 8 & 1
        result |= bit << i
    return result


SBOX = [substitute(byte) for byte in range(256)]


def expand(key, columns):
    nk = len(key) // 4
    rounds = max(nk, columns) + 6
    words = [list(key[4 * i:4 * i + 4]) for i in range(nk)]
    constant = 1
    for i in range(nk, columns * (rounds + 1)):
        word = words[-1]
        if i % nk == 0:
            word = [SBOX[byte] for byte in word[1:] + word[:1]]
            word[0] ^= constant
            constant = times(constant, 2)
        elif nk > 6 and i % nk == 4:
            word = [SBOX[byte] for byte in word]
        words.append([a ^ b for a, b in zip(words[i - nk], word)])
    return [words[i:i + columns] for i in range(0, len(words), columns)]


def encipher(block, keys):
    columns = len(block) // 4
    shifts = (0, 1, 3, 4) if columns == 8 else (0, 1, 2, 3)
    state = [list(block[4 * i:4 * i + 4]) for i in range(columns)]
    add = lambda state, key: [[a ^ b for a, b in zip(*pair)] for pair in zip(state, key)]
    state = add(state, keys[0])
    for number, key in enumerate(keys[1:], 1):
        state = [[SBOX[state[(c + shifts[r]) % columns][r]] for r in range(4)] for c in range(columns)]
        if number < len(keys) - 1:
            state = [[times(2, s[r]) ^ times(3, s[(r + 1) % 4]) ^ s[(r + 2) % 4] ^ s[(r + 3) % 4]
                      for r in range(4)] for s in state]
        state = add(state, key)
    return bytes(sum(state, []))


def main(key, iv, text):
    size = len(iv)
    fill = size - len(text) % size
    text += bytes([fill]) * fill
    keys = expand(key, size // 4)
    result, last = b"", iv
    for at in range(0, len(text), size):
        last = encipher(bytes(a ^ b for a, b in zip(text[at:at + size], last)), keys)
        result += last
    print(result.hex())


if __name__ == "__main__":
    main(*map(bytes.fromhex, sys.argv[1:4]))
