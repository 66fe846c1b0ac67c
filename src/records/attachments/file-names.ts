import { isPresent, type Maybe } from '@lib/values/presence';

const IMAGE_FILE_EXTENSIONS: readonly string[] = ['jpg', 'jpeg', 'png', 'gif', 'bmp'];

/** Returns the text after the last dot, or the whole name if it has no dot. */
export function getFileExtension(fileName: Maybe<string>): string | undefined {
  return isPresent(fileName) ? fileName.slice(fileName.lastIndexOf('.') + 1) : undefined;
}

export function withoutFileExtension(fileName: Maybe<string>): string | undefined {
  return isPresent(fileName) ? fileName.replace(/\.[^/.]+$/, '') : undefined;
}

export function isImageFile(fileName: Maybe<string>): boolean {
  return IMAGE_FILE_EXTENSIONS.includes(kindOf(fileName));
}

export function isPdfFile(fileName: Maybe<string>): boolean {
  return kindOf(fileName) === 'pdf';
}

function kindOf(fileName: Maybe<string>): string {
  return fileName?.includes('.') ? (getFileExtension(fileName)?.toLowerCase() ?? '') : '';
}
