import type { Loadable } from '@core/tasks/loadable';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface Props {
  title: string;
  from: Loadable<unknown>;
  onClose: () => void;
}

/** Stands in for a form's dialog until what the form starts from has loaded. */
export const LoadingDialog = observer(function LoadingDialog({ title, from, onClose }: Props) {
  return (
    <Dialog title={title} onClose={onClose}>
      <Loaded from={from}>{() => null}</Loaded>
    </Dialog>
  );
});
