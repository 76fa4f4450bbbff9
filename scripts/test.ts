// Everything that must hold before a change lands. Prints the sum of all tests as its last line.
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { ensureBrowser } from './browser.ts';
import './time-zone.ts';

const root = fileURLToPath(new URL('..', import.meta.url));
const reports = join(root, 'test-results');

interface Counts {
  passed: number;
  failed: number;
}

/** The parts of the test runners' reports that are read here. */
interface Report {
  /**
   * Vitest's report fills these two fields and Playwright's fills `stats`, so each count function
   * reads only its own part.
   */
  numPassedTests: number;
  numFailedTests: number;
  stats: { expected: number; flaky: number; unexpected: number };
}

/**
 * The first word of `command` is the program and the rest are its arguments; `file` is relative to
 * the test-results folder.
 */
interface Step {
  name: string;
  command: string[];
  /** Counts the tests in the step's report; a step without one only passes or fails. */
  report?: { file: string; count(report: Report): Counts };
}

const vitestCount = (report: Report): Counts => ({
  passed: report.numPassedTests,
  failed: report.numFailedTests,
});

/**
 * Where a command names its output file, that name must agree with `report.file`, or the step's
 * tests are missing from the sum.
 */
const steps: Record<string, Step> = {
  types: { name: 'types', command: ['tsc', '-p', 'tsconfig.node.json'] },
  lint: {
    name: 'lint',
    command: ['eslint', '.', '--cache', '--cache-location', '.angular/eslint'],
  },
  unit: {
    name: 'unit tests',
    command: [
      'ng',
      'test',
      '--reporters=default',
      '--reporters=json',
      '--output-file=test-results/unit.json',
    ],
    report: { file: 'unit.json', count: vitestCount },
  },
  server: {
    name: 'store server tests',
    command: [
      'vitest',
      'run',
      '--reporter=default',
      '--reporter=json',
      '--outputFile.json=test-results/server.json',
    ],
    report: { file: 'server.json', count: vitestCount },
  },
  build: { name: 'build', command: ['node', 'scripts/build.ts'] },
  hosted: { name: 'hosted build', command: ['node', 'scripts/build.ts', 'hosted'] },
  gallery: { name: 'gallery build', command: ['node', 'scripts/build.ts', 'gallery'] },
  browser: {
    name: 'browser tests',
    command: ['playwright', 'test'],
    report: {
      file: 'browser.json',
      // A flaky test failed at first and passed on a retry, so it counts as passed.
      count: ({ stats }) => ({ passed: stats.expected + stats.flaky, failed: stats.unexpected }),
    },
  },
};

let passed = 0;
let failed = 0;

/**
 * Runs one step and adds its counts to the shared sums. A failing step resolves to false instead
 * of rejecting, so the others run on. Output is held back and printed only on failure, which keeps
 * steps that run side by side from mixing their lines.
 */
function run(step: Step): Promise<boolean> {
  const started = Date.now();
  return new Promise((resolve) => {
    const [command, ...args] = step.command;
    const child = spawn(command!, args, { cwd: root, shell: process.platform === 'win32' });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    // Unlike "exit", "close" waits until the output streams have ended, so the text is complete.
    child.on('close', (code) => {
      const ok = code === 0;
      const counts = count(step, ok);
      passed += counts.passed;
      failed += counts.failed;
      if (!ok) console.log(`\n${output}`);
      const seconds = Math.round((Date.now() - started) / 1000);
      console.log(`${ok ? '✓' : '✗'} ${step.name} (${seconds} s)`);
      resolve(ok);
    });
  });
}

/**
 * Lint failing without a report gives 0 passed and 1 failed; a unit run with 2 failed tests keeps
 * its 2.
 */
function count(step: Step, ok: boolean): Counts {
  let counts = { passed: 0, failed: 0 };
  try {
    if (step.report) {
      counts = step.report.count(JSON.parse(readFileSync(join(reports, step.report.file), 'utf8')));
    }
  } catch {
    // The step ended before it wrote its report.
  }
  // A step that failed outside its tests (types, lint, a crash) must show in the sum as well.
  return ok || counts.failed > 0 ? counts : { ...counts, failed: 1 };
}

// A report left from an earlier run would otherwise be counted for a step that crashed before
// writing its own.
rmSync(reports, { recursive: true, force: true });
mkdirSync(reports, { recursive: true });
ensureBrowser();

/**
 * Already running from here on, beside the builds; the result is awaited further down.
 */
const checks = Promise.all([steps.types, steps.lint, steps.server].map((step) => run(step!)));
const builds = [steps['build'], steps['hosted'], steps['gallery']].map((step) => run(step!));
/**
 * One failed build is enough to skip the browser tests. That build has already added to `failed`,
 * so the run still ends with exit code 1.
 */
const isBuilt = (await Promise.all(builds)).every(Boolean);
await Promise.all([checks, run(steps['unit']!), isBuilt && run(steps['browser']!)]);

console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed > 0 ? 1 : 0);
