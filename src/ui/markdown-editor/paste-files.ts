import type { ClipboardEvent } from 'react';

/** A paste handler that takes the files out of a paste. A paste without files passes untouched. */
export function pasteFiles(onPasteFiles: ((files: File[]) => void) | undefined) {
  return (event: ClipboardEvent) => {
    const files = [...event.clipboardData.items].flatMap(
      (item) => (item.kind === 'file' && item.getAsFile()) || [],
    );
    if (files.length === 0 || !onPasteFiles || event.defaultPrevented) return;

    event.preventDefault();
    onPasteFiles(files);
  };
}
