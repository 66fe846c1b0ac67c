import type { ClipboardEvent } from 'react';

/** Spreadsheets and word processors add a picture of the text that was copied. */
function isOfficeText(clipboard: DataTransfer): boolean {
  return clipboard.types.includes('text/rtf') && clipboard.getData('text/plain').trim() !== '';
}

/** A paste handler that takes the files out of a paste. A paste without files passes untouched. */
export function pasteFiles(onPasteFiles: ((files: File[]) => void) | undefined) {
  return (event: ClipboardEvent) => {
    const { clipboardData } = event;
    const files = [...clipboardData.items].flatMap(
      (item) => (item.kind === 'file' && item.getAsFile()) || [],
    );
    if (files.length === 0 || !onPasteFiles || event.defaultPrevented || isOfficeText(clipboardData)) return;

    event.preventDefault();
    onPasteFiles(files);
  };
}
