import { useService } from '@core/services/use-service';
import { FileUploader } from '@data/uploads/file-uploader';
import type { UploadImage } from '@ui/markdown-editor/insert-image-dialog';

/** Returns the `uploadImage` for a `MarkdownEditor`. */
export function useUploadImage(): UploadImage {
  const uploader = useService(FileUploader);

  return function* (file) {
    const attachment = yield* uploader.upload(file);
    return attachment.bestUrlWithoutWaiting ?? '';
  };
}
