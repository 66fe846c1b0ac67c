import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { ErrorReports } from './error-reports';

/** Counts relationships that a screen had to load one by one, because its query did not include them. */
export class NPlusOneReporter extends Service {
  readonly #counts = new Map<string, number>();

  /** Reports the counts of each screen when the user leaves it. */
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
