import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { useState } from 'react';
import { RowSelection } from './row-selection';

/** The selections of the pages that were opened, by path and list. */
class PageSelections extends Service {
  private readonly byPath = new Map<string, Map<string, RowSelection<unknown>>>();
  private readonly router = this.use(Router);

  constructor(app: App) {
    super(app);
    const stop = this.router.addGate(({ intent, isQueryOnly, to }) => {
      // Only Back and Forward return to a page. Opened anew, it begins without ticks.
      if (!isQueryOnly && intent !== 'history') this.byPath.delete(to.path);
    });
    this.onDestroy(stop);
  }

  get<Item>(list: string): RowSelection<Item> {
    const path = this.router.current?.path ?? '';
    const selections = this.byPath.get(path) ?? new Map<string, RowSelection<unknown>>();
    const selection = selections.get(list) ?? new RowSelection<unknown>();
    this.byPath.set(path, selections.set(list, selection));

    return selection as RowSelection<Item>;
  }
}

/** The ticks of a list, which are still there after a look at one of its rows. A second list on the page needs a name. */
export function useRowSelection<Item>(list = ''): RowSelection<Item> {
  const pages = useService(PageSelections);
  const [selection] = useState(() => pages.get<Item>(list));

  return selection;
}
