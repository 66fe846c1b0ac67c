import type { Loadable } from '@core/tasks/loadable';
import { Loaded } from '../states/loaded';
import { Dialog } from './dialog';

interface Props {
  title: string;
  from: Loadable<unknown>;
  onClose: () => void;
}

/** Shows in place of a form's dialog until its data has loaded. If the load fails, the user can try again. */
export function LoadingDialog({ title, from, onClose }: Props) {
  return (
    <Dialog title={title} onClose={onClose}>
      <Loaded from={from} isInset>
        {() => null}
      </Loaded>
    </Dialog>
  );
}
