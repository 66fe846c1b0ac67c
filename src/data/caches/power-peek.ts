import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { settled, sleep } from '@core/tasks/waits';
import { Clock } from '@platform/clock/clock';
import { LoadedOnce } from '../loading/loaded-once';
import { QueryAll } from '../loading/query-all';
import type { Query } from '../server/query';
import { Store } from '../store/store';

const MINUTE_MS = 60_000;
const REFRESH_AFTER_MINUTES = 60;

interface Options {
  pageLimit?: number;
  /** In minutes. */
  maxAge?: number;
  queryOptions?: Query;
}

/** Reference data: each type is loaded once, and refreshed once, an hour into the visit. */
export class PowerPeek extends Service {
  private readonly loads = new Map<RecordName, LoadedOnce<void>>();
  private readonly lastFetched = new Map<RecordName, { at: Date; maxAge: number }>();

  private readonly refreshTask = task(this, function* () {
    yield* sleep(REFRESH_AFTER_MINUTES * MINUTE_MS);

    for (const [type, { at, maxAge }] of this.lastFetched) {
      const age = Math.floor((this.use(Clock).now().getTime() - at.getTime()) / MINUTE_MS);
      const load = this.loads.get(type);

      // A refresh that fails leaves the records as they are.
      if (load && age > maxAge) yield* settled(load.reload());
    }
  });

  constructor(app: App) {
    super(app);
    this.refreshTask.start();
  }

  /** Every held record of the type, after loading them if nobody has. The first caller's options hold. */
  all<Name extends RecordName>(type: Name, options: Options = {}): Run<readonly RecordOf<Name>[]> {
    const load = this.loads.get(type) ?? new LoadedOnce(this, () => this.fetch(type, options));
    this.loads.set(type, load);

    return spawn(this, function* () {
      yield* load.load();
      return this.use(Store).peekAll(type);
    });
  }

  private *fetch(type: RecordName, { pageLimit = 25, maxAge = 60, queryOptions }: Options): Flow {
    yield* this.use(QueryAll).perform(type, { page: { limit: pageLimit }, ...queryOptions });
    this.lastFetched.set(type, { at: this.use(Clock).now(), maxAge });
  }
}
