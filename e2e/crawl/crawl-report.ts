// The output of `npm run crawl`: a line for each visit, with its notes and its problems under it.
import type { FullResult, Reporter, TestCase, TestError, TestResult } from '@playwright/test/reporter';
import { crawlOptions } from './crawl-options';

export default class CrawlReport implements Reporter {
  #passed = 0;
  readonly #failed: string[] = [];

  onTestEnd({ title }: TestCase, { status, annotations, errors, stderr, duration }: TestResult): void {
    if (status === 'skipped') return;

    const textsOf = (kind: string) =>
      annotations.filter(({ type }) => type === kind).map(({ description }) => description);
    const problems = [...textsOf('problem'), ...errors.map(describe)];

    if (problems.length > 0) this.#failed.push(title);
    else this.#passed += 1;

    const lines = [...textsOf('note'), ...stderr, ...problems.map((problem) => `! ${problem}`)];
    const verdict = problems.length > 0 ? 'FAILED' : 'ok    ';
    const time = crawlOptions.printsTimes ? ` ${(duration / 1000).toFixed(1).padStart(6)} s ` : ' ';
    print([`${verdict}${time}${title}`, ...lines].join('\n         '));
  }

  onError(error: TestError): void {
    print(describe(error));
  }

  onEnd({ status }: FullResult): Promise<Pick<FullResult, 'status'>> {
    print([`\n${this.#passed} passed, ${this.#failed.length} failed`, ...this.#failed].join('\n  '));
    return Promise.resolve({ status: this.#failed.length > 0 ? 'failed' : status });
  }
}

function describe({ stack, message, value }: TestError): string {
  return stack ?? message ?? value ?? '';
}

function print(text: string): void {
  process.stdout.write(`${text}\n`);
}
