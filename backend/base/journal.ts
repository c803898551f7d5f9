import { appendFileSync, readFileSync, renameSync, rmSync, statSync, truncateSync, writeFileSync } from 'node:fs'
import { REFUSED, Refusal } from './refusal.ts'

/** The file isn't rewritten for fewer bytes of changes. */
const MIN_REWRITE_BYTES = 1_000_000

const sizeOf = (file: string) => statSync(file, { throwIfNoEntry: false })?.size

export class NotSaved extends Refusal {
  constructor() {
    super('服务器的磁盘已满或不可写，暂时无法保存', REFUSED)
  }
}

/** Refuses the request where nothing can be written. Once there is room again, the next one succeeds. */
export function writing(write: () => void): void {
  try {
    write()
  } catch (error) {
    console.error(`写入失败：${error}`)
    throw new NotSaved()
  }
}

/**
 * A file of JSON lines. The first line is a snapshot, each further one a change; when the changes outgrow the snapshot,
 * the file is rewritten. A line cut off by a crash was never confirmed to anybody.
 */
export class Journal {
  /** In bytes, after our last write. If it differs, the file is rewritten. */
  private size: number | undefined
  private largest = 0

  constructor(private readonly file: string) {}

  /** Nothing where the file is missing, or can't be read from the beginning. */
  read(): object[] {
    const size = sizeOf(this.file)
    if (size === undefined) return []
    const lines = readFileSync(this.file, 'utf8').split('\n')
    const read: object[] = []
    try {
      for (const line of lines) read.push(JSON.parse(line))
      this.size = size
      this.largest = 2 * Buffer.byteLength(lines[0] ?? '') + MIN_REWRITE_BYTES
    } catch {
      if (read.length === 0 || read.length < lines.length - 1) this.setAside()
    }
    return read
  }

  private setAside(): void {
    renameSync(this.file, `${this.file}.${Date.now()}.unreadable`)
    console.warn(`${this.file} 有读不出来的内容，已改名保留，从读得出来的数据继续`)
  }

  /** `everything` includes the change. */
  add(change: object, everything: () => object): void {
    writing(() => {
      if (this.size === undefined || this.size !== sizeOf(this.file)) this.writeAnew(everything())
      else this.append(this.size, Buffer.from(`\n${JSON.stringify(change)}`))
    })
    if ((this.size ?? 0) > this.largest) this.shorten(everything())
  }

  private append(size: number, line: Buffer): void {
    try {
      appendFileSync(this.file, line)
    } catch (error) {
      truncateSync(this.file, size)
      throw error
    }
    this.size = size + line.length
  }

  private writeAnew(everything: object): void {
    const text = JSON.stringify(everything)
    try {
      writeFileSync(`${this.file}.new`, text)
      renameSync(`${this.file}.new`, this.file)
    } catch (error) {
      rmSync(`${this.file}.new`, { force: true })
      throw error
    }
    this.size = Buffer.byteLength(text)
    this.largest = 2 * this.size + MIN_REWRITE_BYTES
  }

  /** The change is saved already: if the disk has no room for a rewrite, the file just grows. */
  private shorten(everything: object): void {
    try {
      this.writeAnew(everything)
    } catch {
      this.largest *= 2
    }
  }
}
