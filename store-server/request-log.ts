import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, statSync } from 'node:fs';
import { dirname } from 'node:path';

import { localTime } from './money.ts';

/** Two files of this size, of which the older one goes: 10 MB in all. */
const largestFile = 5 * 1024 * 1024;
const longestLine = 2000;

/** Refused and failed requests, for whoever looks for the reason later. What repeats is counted. */
export class RequestLog {
  private readonly file: string;
  private size = 0;
  private last = '';
  private repeats = 0;

  constructor(file: string) {
    this.file = file;
    if (existsSync(file)) this.size = statSync(file).size;
  }

  write(line: string): void {
    const short = line.slice(0, longestLine);
    if (short === this.last) {
      this.repeats++;
      return;
    }
    this.countRepeats();
    this.last = short;
    this.append(short);
  }

  read(): Uint8Array | null {
    this.countRepeats();
    const parts = [this.earlier, this.file].filter((file) => existsSync(file));
    return parts.length > 0 ? Buffer.concat(parts.map((file) => readFileSync(file))) : null;
  }

  private get earlier(): string {
    return `${this.file}.1`;
  }

  private countRepeats(): void {
    if (this.repeats > 0) this.append(`The same ${this.repeats} times more.`);
    this.repeats = 0;
  }

  private append(line: string): void {
    const text = `${localTime(new Date())} ${line}\n`;
    try {
      mkdirSync(dirname(this.file), { recursive: true });
      if (this.size > largestFile) {
        renameSync(this.file, this.earlier);
        this.size = 0;
      }
      appendFileSync(this.file, text);
      this.size += Buffer.byteLength(text);
    } catch {
      // A full disk must not turn every refusal into a failure.
    }
  }
}
