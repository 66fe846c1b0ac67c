import type { Loadable } from '@core/tasks/loadable';
import { Loaded } from '../states/loaded';
import { Dialog } from './dialog';

interface Props {
  title: string;
  from: Loadable<unknown>;
  onClose: () => void;
}

/** Stands in for a form's dialog until what it edits has loaded, and shows a failure with a retry. */
export function LoadingDialog({ title, from, onClose }: Props) {
  return (
    <Dialog title={title} onClose={onClose}>
      <Loaded from={from} isInset>
        {() => null}
      </Loaded>
    </Dialog>
  );
}
