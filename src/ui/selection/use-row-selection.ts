import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { useState } from 'react';
import { RowSelection } from './row-selection';

/** Keeps the selections of each page that was opened, by path and list. */
class PageSelections extends Service {
  private readonly byPath = new Map<string, Map<string, RowSelection<unknown>>>();
  private readonly router = this.use(Router);

  constructor(app: App) {
    super(app);
    const stop = this.router.addGate(({ intent, isQueryOnly, to }) => {
      // Only Back and Forward return to a page with its ticks. If it is opened in any other way, it starts without.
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

/**
 * Returns the ticked rows of a list. They are still ticked when the user returns from one of the rows. If a page has two lists,
 * the second needs a name.
 */
export function useRowSelection<Item>(list = ''): RowSelection<Item> {
  const pages = useService(PageSelections);
  const [selection] = useState(() => pages.get<Item>(list));

  return selection;
}
