import type { PagedLoadable } from '@core/tasks/loadable';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { AlertBox } from '../alerts/alert-box';
import { Btn } from '../buttons/btn';
import { isWhole, useAllPages } from './listed-pages';

interface Props {
  pages: PagedLoadable<unknown>;
  /** Says what the page knows only of the rows that have loaded. */
  children: ReactNode;
}

/** Put this above a sum or a search that covers only the loaded pages of a list. It offers to load the others, and then disappears. */
export const LoadedSoFar = observer(function LoadedSoFar({ pages, children }: Props) {
  const allPages = useAllPages(pages);
  if (!pages.value || isWhole(pages)) return null;

  return (
    <AlertBox
      tone="blue"
      actions={
        <Btn isPending={allPages.isRunning} onClick={() => allPages.start()}>
          Load All
        </Btn>
      }
    >
      {children}
    </AlertBox>
  );
});
