/**
 * Encodes RGB pixels as a JPEG. The headers come first, then the picture in squares of 8 by 8:
 * each is split into light and two colour values, turned into waves, divided by STEPS and rounded,
 * and written as Huffman codes that Bits packs into bytes. The headers carry the same steps and
 * code tables that the blocks are written with, so a change to one must reach the other.
 */
interface Picture {
  readonly width: number
  readonly height: number
  /** Red, green and blue of each pixel. */
  readonly data: Uint8ClampedArray
}

/**
 * The places of a block along its diagonals, slow waves first: 0, 1, 8, 16, 9, 2 and so on. Zeros
 * thus gather at the end, where they cost least.
 */
const ZIGZAG = Array.from({ length: 64 }, (_, at) => at).sort((a, b) => {
  const [rowA, rowB] = [(a >> 3) + (a & 7), (b >> 3) + (b & 7)]
  return rowA - rowB || (rowA % 2 ? a - b : b - a)
})
/** Finer for what changes slowly, as eyes are. */
const STEPS = ZIGZAG.map((at) => 3 + 2 * ((at >> 3) + (at & 7)))
/**
 * Cosine factors, eight places for each wave. They are scaled so that an even block of value v has
 * 8 * v as its first wave and nothing else.
 */
const WAVES = Float32Array.from({ length: 64 }, (_, at) => {
  const [wave, place] = [at >> 3, at & 7]
  return (wave ? 0.5 : Math.SQRT1_2 / 2) * Math.cos(((2 * place + 1) * wave * Math.PI) / 16)
})

/** How many codes there are of each length, and what they stand for, the frequent ones first. */
const LEVELS = { counts: '0 1 5 1 1 1 1 1 1 0 0 0 0 0 0 0', values: hex('000102030405060708090a0b') }
const CHANGES = {
  counts: '0 2 1 3 3 2 4 3 5 5 4 4 0 0 1 125',
  values: hex(
    '01020300041105122131410613516107227114328191a1082342b1c11552d1f02433627282090a161718191a25262728292a' +
      '3435363738393a434445464748494a535455565758595a636465666768696a737475767778797a838485868788898a' +
      '92939495969798999aa2a3a4a5a6a7a8a9aab2b3b4b5b6b7b8b9bac2c3c4c5c6c7c8c9cad2d3d4d5d6d7d8d9da' +
      'e1e2e3e4e5e6e7e8e9eaf1f2f3f4f5f6f7f8f9fa',
  ),
}

/** A picture as JPEG. With an orientation it says how it must be turned to stand upright. */
export function jpeg(picture: Picture, orientation?: number): Uint8Array<ArrayBuffer> {
  const { width, height } = picture
  // A guess at the size; Bits grows when it is too small.
  const out = new Bits(width * height + 4096)
  out.bytes(0xff, 0xd8)
  if (orientation) out.segment(0xe1, ...EXIF, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0)
  out.segment(0xdb, 0, ...STEPS)
  const planes = [1, 2, 3].flatMap((plane) => [plane, 0x11, 0])
  // No plane is stored coarser than the others, so each square gives exactly one block per plane,
  // in this order.
  out.segment(0xc0, 8, height >> 8, height & 255, width >> 8, width & 255, 3, ...planes)
  out.segment(0xc4, 0x00, ...counts(LEVELS), ...LEVELS.values)
  out.segment(0xc4, 0x10, ...counts(CHANGES), ...CHANGES.values)
  out.segment(0xda, 3, 1, 0, 2, 0, 3, 0, 0, 63, 0)
  const blocks = new Blocks(picture, out)
  for (let y = 0; y < height; y += 8) for (let x = 0; x < width; x += 8) blocks.write(x, y)
  out.end()
  out.bytes(0xff, 0xd9)
  return out.written()
}

const EXIF = [...'Exif\0\0MM\0*\0\0\0\x08'].map((letter) => letter.charCodeAt(0))

class Blocks {
  private readonly picture: Picture
  private readonly out: Bits
  /**
   * The last level of each plane. Only the difference to it is written, so blocks must come in the
   * order of the scan and an instance serves one picture.
   */
  private readonly before = [0, 0, 0]
  private readonly levels = codes(LEVELS)
  private readonly changes = codes(CHANGES)
  private readonly planes = [new Float32Array(64), new Float32Array(64), new Float32Array(64)] as const
  private readonly half = new Float32Array(64)

  constructor(picture: Picture, out: Bits) {
    this.picture = picture
    this.out = out
  }

  write(left: number, top: number): void {
    this.read(left, top)
    for (const [plane, block] of this.planes.entries()) {
      // Skips the transform, whose result is known: a value of 100 gives the wave 800, and with a
      // first step of 3 the level 267.
      if (isEven(block)) this.writeEven(plane, block[0]! * 8)
      else {
        turnRows(block, this.half)
        turnRows(this.half, block)
        this.writePlane(plane, block)
      }
    }
  }

  private read(left: number, top: number): void {
    const { width, height, data } = this.picture
    const [lights, blues, reds] = this.planes
    for (let at = 0; at < 64; at++) {
      // Squares that reach over the right or lower edge repeat the last pixel, for sides that are
      // no multiple of 8.
      const y = Math.min(height - 1, top + (at >> 3))
      const pixel = (y * width + Math.min(width - 1, left + (at & 7))) * 3
      const red = data[pixel]!
      const blue = data[pixel + 2]!
      const light = 0.299 * red + 0.587 * data[pixel + 1]! + 0.114 * blue
      // Light is moved to lie around zero, as the two colour differences already do.
      lights[at] = light - 128
      blues[at] = (blue - light) / 1.772
      reds[at] = (red - light) / 1.402
    }
  }

  private writeEven(plane: number, wave: number): void {
    this.writeLevel(plane, wave)
    this.out.code(this.changes[0]!)
  }

  private writeLevel(plane: number, wave: number): void {
    const level = Math.round(wave / STEPS[0]!)
    this.writeValue(this.levels, 0, level - this.before[plane]!)
    this.before[plane] = level
  }

  private writePlane(plane: number, block: Float32Array): void {
    this.writeLevel(plane, block[0]!)
    let zeros = 0
    for (let at = 1; at < 64; at++) {
      const value = Math.round(block[ZIGZAG[at]!]! / STEPS[at]!)
      if (value === 0) {
        zeros += 1
        continue
      }
      // A code has room for 15 zeros at most, so longer runs are cut: 20 zeros are one code for 16
      // and then a run of 4. This waits for a value that isn't zero, because zeros up to the end
      // need just the closing code.
      for (; zeros > 15; zeros -= 16) this.out.code(this.changes[0xf0]!)
      this.writeValue(this.changes, zeros, value)
      zeros = 0
    }
    if (zeros > 0) this.out.code(this.changes[0]!)
  }

  private writeValue(codes: readonly Code[], zeros: number, value: number): void {
    // The code tells the run of zeros and how many bits follow. Negative values are shifted to
    // begin with a 0 bit: 5 is written as 101, and -5 as -5 + 8 - 1 = 2, which is 010.
    const length = 32 - Math.clz32(Math.abs(value))
    this.out.code(codes[zeros * 16 + length]!)
    if (length > 0) this.out.bits(value > 0 ? value : value + (1 << length) - 1, length)
  }
}

/** Paper has hardly any colour, so that most blocks of it need no more than their level. */
function isEven(block: Float32Array): boolean {
  const first = block[0]!
  for (let at = 1; at < 64; at++) if (Math.abs(block[at]! - first) > 1.5) return false
  return true
}

/** Each row into its waves; the result lies on its side, so that the second time does the columns. */
function turnRows(from: Float32Array, to: Float32Array): void {
  for (let row = 0; row < 64; row += 8) {
    for (let wave = 0; wave < 8; wave++) {
      // Every wave is the same, or the opposite, from its other end.
      const sign = wave % 2 ? -1 : 1
      let sum = 0
      for (let place = 0; place < 4; place++) {
        sum += (from[row + place]! + sign * from[row + 7 - place]!) * WAVES[wave * 8 + place]!
      }
      to[wave * 8 + (row >> 3)] = sum
    }
  }
}

type Code = readonly [code: number, length: number]
type Table = { readonly counts: string; readonly values: readonly number[] }

const counts = (table: Table) => table.counts.split(' ').map(Number)

/**
 * Codes of one length count upwards, and a 0 is appended on the way to the next length. For LEVELS
 * the only code of two bits is 00, and those of three run from 010 to 110. The result is indexed
 * by the value a code stands for.
 */
function codes(table: Table): Code[] {
  const found: Code[] = []
  let code = 0
  let at = 0
  counts(table).forEach((count, index) => {
    for (let next = 0; next < count; next++) found[table.values[at++]!] = [code++, index + 1]
    code <<= 1
  })
  return found
}

class Bits {
  private buffer: Uint8Array<ArrayBuffer>
  private length = 0
  private waiting = 0
  private count = 0

  constructor(size: number) {
    this.buffer = new Uint8Array(size)
  }

  bytes(...bytes: readonly number[]): void {
    for (const byte of bytes) this.byte(byte)
  }

  segment(marker: number, ...data: readonly number[]): void {
    // The length counts its own two bytes, but not the marker.
    this.bytes(0xff, marker, (data.length + 2) >> 8, (data.length + 2) & 255, ...data)
  }

  code([code, length]: Code): void {
    this.bits(code, length)
  }

  bits(value: number, length: number): void {
    // Fewer than 8 bits are left over from the call before, and a code has at most 16, so this
    // stays within 32 bits. The value must fit its length, or it would spoil the bits before it.
    this.waiting = (this.waiting << length) | value
    this.count += length
    for (; this.count >= 8; this.count -= 8) {
      const byte = (this.waiting >> (this.count - 8)) & 255
      this.byte(byte)
      // or it would be read as a marker
      if (byte === 0xff) this.byte(0)
    }
    this.waiting &= 255
  }

  end(): void {
    // Fills the last byte with ones: after 3 waiting bits, five more.
    if (this.count > 0) this.bits((1 << (8 - this.count)) - 1, 8 - this.count)
  }

  written = (): Uint8Array<ArrayBuffer> => this.buffer.slice(0, this.length)

  private byte(byte: number): void {
    if (this.length === this.buffer.length) {
      const larger = new Uint8Array(this.buffer.length * 2)
      larger.set(this.buffer)
      this.buffer = larger
    }
    this.buffer[this.length++] = byte
  }
}

function hex(digits: string): number[] {
  return (digits.match(/../g) ?? []).map((pair) => Number.parseInt(pair, 16))
}
