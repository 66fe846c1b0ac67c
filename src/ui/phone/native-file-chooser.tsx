import { useService } from '@core/services/use-service';
import { fromPromise } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { PhotoChooser, type PhotoChoice } from '@platform/shell/photo-chooser';
import { observer } from 'mobx-react-lite';
import { Btn, type BtnProps } from '../buttons/btn';

interface NativeFileChooserProps extends PhotoChoice, Omit<BtnProps, 'onClick'> {
  setNativeDeviceFiles: (files: File[]) => void;
}

/** Replaces a file input in the app on a phone. It takes photos from the camera or the gallery. */
export const NativeFileChooser = observer(function NativeFileChooser({
  setNativeDeviceFiles,
  shouldResize,
  isVerboseLoggingEnabled,
  ...button
}: NativeFileChooserProps) {
  const chooser = useService(PhotoChooser);

  const chooseTask = useTask({ policy: 'drop' }, function* () {
    const files = yield* fromPromise(() => chooser.choose({ shouldResize, isVerboseLoggingEnabled }));
    if (files.length > 0) setNativeDeviceFiles(files);
  });

  return <Btn icon="camera" {...button} isPending={chooseTask.isRunning} onClick={chooseTask.start} />;
});
