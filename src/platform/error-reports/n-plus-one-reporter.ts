import { Service } from '@core/services/service';
import { ErrorReports } from './error-reports';

/** Counts the relationships that a screen had to load after the fact, because it did not include them. */
export class NPlusOneReporter extends Service {
  readonly #counts = new Map<string, number>();

  add(type: string, relationship: string): void {
    const name = `${type}.${relationship}`;
    this.#counts.set(name, (this.#counts.get(name) ?? 0) + 1);
  }

  sendReport(routeName: string): void {
    for (const [name, count] of this.#counts) {
      this.use(ErrorReports).warning(`n + 1 on ${routeName} (${name} x ${count})`);
    }
    this.#counts.clear();
  }
}
