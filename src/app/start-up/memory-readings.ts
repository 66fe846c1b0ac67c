import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { runInAction } from 'mobx';

declare global {
  interface Performance {
    /** Only Chrome, Edge and Android have this. */
    readonly memory?: { usedJSHeapSize: number; jsHeapSizeLimit: number };
  }
}

/** Reads after each change of page how much memory the client uses. The next error report contains the last readings. */
export class MemoryReadings extends Service {
  start(): void {
    this.onDestroy(this.use(Router).onDidTransition(({ isQueryOnly }) => isQueryOnly || this.#read()));
  }

  #read(): void {
    const { memory } = performance;
    if (!memory) return;
    const { usedJSHeapSize, jsHeapSizeLimit } = memory;

    runInAction(() => Object.assign(this.use(NavHierarchy), { usedJSHeapSize, jsHeapSizeLimit }));
    this.use(ErrorReports).captureEvent({
      action: 'page-opened',
      routeName: this.use(Router).current?.name,
      usedJSHeapSize,
      jsHeapSizeLimit,
    });
  }
}
