import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import type { RefreshProps } from '@data/polling/use-refresh-while-shown';
import { observer } from 'mobx-react-lite';
import type { RowSelection } from './row-selection';

interface Props<Item> extends RefreshProps {
  load: RefreshProps['load'] & { readonly value: readonly Item[] | undefined };
  selection: RowSelection<Item>;
}

/**
 * Refreshes a list while none of its rows are ticked. Otherwise, a ticked row could change after the user has read it. If it left the
 * list, the dialog about the ticked rows would close.
 */
export const RefreshUnlessTicked = observer(function RefreshUnlessTicked<Item>({
  selection,
  ...refresh
}: Props<Item>) {
  const isAnyTicked = selection.among(refresh.load.value ?? []).length > 0;

  return !isAnyTicked && <RefreshWhileShown {...refresh} />;
});
