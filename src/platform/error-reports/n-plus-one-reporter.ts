import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { ErrorReports } from './error-reports';

/** Counts the relationships that a screen had to load after the fact, because it did not include them. */
export class NPlusOneReporter extends Service {
  readonly #counts = new Map<string, number>();

  /** Reports on each screen when the user moves on from it. */
  start(): void {
    const router = this.use(Router);
    let shown = '';

    this.onDestroy(
      router.onDidTransition(() => {
        this.sendReport(shown);
        shown = router.current?.name ?? '';
      }),
    );
  }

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
