import type { ClipboardEvent } from 'react';

/**
 * Returns whether the clipboard holds text from a spreadsheet or a word processor. These add an image of the text, which is no
 * file to upload.
 */
function isOfficeText(clipboard: DataTransfer): boolean {
  return clipboard.types.includes('text/rtf') && clipboard.getData('text/plain').trim() !== '';
}

/** Returns a paste handler for files. If the clipboard has none, the browser pastes as usual. */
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
