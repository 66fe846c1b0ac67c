import { useService } from '@core/services/use-service';
import { AsyncFileUploadService } from '@data/uploads/async-file-upload-service';
import { Native } from '@platform/shell/native';
import { SessionUser } from '@session/user/session-user';
import { Btn, type BtnProps } from '@ui/buttons/btn';
import { FileTrigger } from '@ui/buttons/file-trigger';
import { NativeFileChooser } from '@ui/phone/native-file-chooser';
import { observer } from 'mobx-react-lite';

interface Props extends Omit<BtnProps, 'onClick'> {
  onFiles: (files: File[]) => void;
  allowMultiple?: boolean;
}

/** A button that picks files of the kinds that the server accepts. The phone app has a second button for its camera. */
export const FileUpload = observer(function FileUpload({ onFiles, allowMultiple = true, ...button }: Props) {
  const { allowedFileExtensions } = useService(AsyncFileUploadService);
  const { isNativeApp } = useService(Native);
  const { user } = useService(SessionUser);

  return (
    <span className="inline-flex gap-2">
      <FileTrigger
        allowsMultiple={allowMultiple}
        acceptedFileTypes={allowedFileExtensions?.map((extension) => `.${extension.replace(/^\./, '')}`)}
        onSelect={(files) => files?.length && onFiles([...files])}
      >
        <Btn icon="paperclip" {...button} />
      </FileTrigger>

      {isNativeApp && (
        <NativeFileChooser
          size={button.size}
          variant={button.variant}
          isDisabled={button.isDisabled}
          isVerboseLoggingEnabled={user?.isVerboseLoggingEnabled ?? false}
          setNativeDeviceFiles={onFiles}
        >
          Photo
        </NativeFileChooser>
      )}
    </span>
  );
});
