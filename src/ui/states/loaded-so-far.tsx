import type { PagedLoadable } from '@core/tasks/loadable';
import type { Task } from '@core/tasks/task';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { AlertBox } from '../alerts/alert-box';
import { Btn } from '../buttons/btn';
import { isWhole, useAllPages } from './listed-pages';

interface Props {
  pages: PagedLoadable<unknown>;
  /** The screen's own task that loads the remaining pages, if it has one. */
  loadAllTask?: Task;
  /** Says what the page knows only of the rows that have loaded. */
  children: ReactNode;
}

/** Put this above a sum or a search that covers only the loaded pages of a list. It offers to load the others, and then disappears. */
export const LoadedSoFar = observer(function LoadedSoFar({ pages, children, ...props }: Props) {
  const allPages = useAllPages(pages);
  const { loadAllTask = allPages } = props;
  if (!pages.value || isWhole(pages)) return null;

  return (
    <AlertBox
      tone="blue"
      actions={
        <Btn isPending={loadAllTask.isRunning} onClick={() => loadAllTask.start()}>
          Load All
        </Btn>
      }
    >
      {children}
    </AlertBox>
  );
});
