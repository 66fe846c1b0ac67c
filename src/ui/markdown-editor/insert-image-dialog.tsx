import { useTask } from '@core/views/use-task';
import { completeHref } from '@lib/links/safe-href';
import { Btn } from '@ui/buttons/btn';
import { FileTrigger } from '@ui/buttons/file-trigger';
import { FormDialog } from '@ui/forms/form-dialog';
import { finish, type Step } from '@ui/forms/step';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { addressRules } from './address-rules';

/** Stores a picture and returns its address. */
export type UploadImage = (file: File) => Step<string>;

interface Props {
  isOpen: boolean;
  uploadImage?: UploadImage;
  onSubmit: (imgURL: string, altText: string) => void;
  onClose: () => void;
}

const BLANK = { imgURL: '', altText: '' };

/** Stays mounted while it is closed, so that an uploaded image is not lost by mistake. */
export const InsertImageDialog = observer(function InsertImageDialog({
  isOpen,
  uploadImage,
  onSubmit,
  onClose,
}: Props) {
  const values = useFormValues(BLANK);

  const form = useForm({
    model: values,
    rules: ({ imgURL }) => ({ imgURL: addressRules(imgURL) }),
    submit: ({ imgURL, altText }) => onSubmit(completeHref(imgURL) ?? '', altText),
    afterSubmit() {
      onClose();
      Object.assign(values, BLANK);
    },
  });

  const uploadTask = useTask({ policy: 'restartable', captureErrors: true }, function* (file: File) {
    if (uploadImage) Object.assign(values, { imgURL: yield* finish(uploadImage(file)) });
  });

  if (!isOpen) return null;

  const address = form.field('imgURL', { label: 'Image address' });

  return (
    <FormDialog form={form} title="Insert Image" size="sm" submitLabel="Insert" onClose={onClose}>
      <TextInput {...address} takesFocus error={uploadTask.serverErrors[0]?.detail ?? address.error} />
      {uploadImage && (
        <FileTrigger
          acceptedFileTypes={['image/*']}
          onSelect={(files) => files?.[0] && uploadTask.start(files[0])}
        >
          <Btn icon="upload" className="w-fit" isPending={uploadTask.isRunning}>
            Upload an image
          </Btn>
        </FileTrigger>
      )}
      <TextInput
        {...form.field('altText', { label: 'Description' })}
        hint="Read aloud in place of the image."
      />
    </FormDialog>
  );
});
