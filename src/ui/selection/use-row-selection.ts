import { RouterHistory } from '@core/router/history/router-history';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { useState } from 'react';
import { RowSelection } from './row-selection';

/** The selections of each page that was opened, for whoever comes back to it. */
class PageSelections extends Service {
  private readonly byPage = new Map<string, RowSelection<unknown>>();

  /** An entry of the browser's history is one visit: the same address, opened anew, begins without ticks. */
  get<Item>(list: string): RowSelection<Item> {
    const page = [this.use(RouterHistory).position, this.use(Router).current?.path, list].join(' ');
    const selection = this.byPage.get(page) ?? new RowSelection<unknown>();
    this.byPage.set(page, selection);

    return selection as RowSelection<Item>;
  }
}

/** The ticks of a list, which are still there after a look at one of its rows. A second list on the page needs a name. */
export function useRowSelection<Item>(list = ''): RowSelection<Item> {
  const pages = useService(PageSelections);
  const [selection] = useState(() => pages.get<Item>(list));

  return selection;
}
