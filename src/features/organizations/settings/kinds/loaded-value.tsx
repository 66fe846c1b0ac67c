import type { Loadable } from '@core/tasks/loadable';
import { Btn } from '@ui/buttons/btn';
import { Spinner } from '@ui/loading/spinner';
import { FailedPart } from '@ui/states/failed-part';
import { OrBlank } from '@ui/text/or-blank';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface LoadedValueProps {
  from: Loadable<unknown>;
  blank?: string;
  children: ReactNode;
}

/** Shows a setting's value that needs other records. While they load, it shows a spinner. */
export const LoadedValue = observer(function LoadedValue({
  from,
  blank = 'Not set',
  children,
}: LoadedValueProps) {
  if (from.isLoading) return <Spinner />;
  if (from.errors.length > 0) return <FailedPart from={from} />;

  return <OrBlank blank={blank}>{children}</OrBlank>;
});

interface EditorOnceLoadedProps {
  from: Loadable<unknown>;
  onCancel: () => void;
  children: ReactNode;
}

/** Shows the editor only once the stored value is loaded. Otherwise a save would overwrite it. */
export const EditorOnceLoaded = observer(function EditorOnceLoaded({
  from,
  onCancel,
  children,
}: EditorOnceLoadedProps) {
  if (from.value !== undefined) return children;

  return (
    <div className="flex flex-col items-start gap-2">
      <LoadedValue from={from}>{null}</LoadedValue>
      <Btn onClick={onCancel}>Cancel</Btn>
    </div>
  );
});
