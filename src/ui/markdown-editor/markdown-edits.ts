/** A text with its selection. */
export interface Selected {
  text: string;
  start: number;
  end: number;
}

/** Puts `inserted` in place of the selection, with the cursor after it. */
export function insertAtSelection({ text, start, end }: Selected, inserted: string): Selected {
  const cursor = start + inserted.length;
  return { text: text.slice(0, start) + inserted + text.slice(end), start: cursor, end: cursor };
}

/** Puts a mark such as "**" round the selection, or takes it off when it is there. */
export function toggleMark({ text, start, end }: Selected, mark: string): Selected {
  const [before, selection, after] = [text.slice(0, start), text.slice(start, end), text.slice(end)];
  const size = mark.length;

  return before.endsWith(mark) && after.startsWith(mark)
    ? { text: before.slice(0, -size) + selection + after.slice(size), start: start - size, end: end - size }
    : { text: before + mark + selection + mark + after, start: start + size, end: end + size };
}

/** Puts a prefix such as "- " before each selected line. If all lines have it already, it is removed. */
export function toggleLinePrefix({ text, start, end }: Selected, prefix: string): Selected {
  const lineStart = text.slice(0, start).lastIndexOf('\n') + 1;
  const lines = text.slice(lineStart, end).split('\n');
  const isOn = lines.every((line) => line.startsWith(prefix));
  const changed = lines.map((line) => (isOn ? line.slice(prefix.length) : prefix + line));

  return insertAtSelection({ text, start: lineStart, end }, changed.join('\n'));
}

export function markdownLink(text: string, href: string): string {
  const address = href.replaceAll(' ', '%20').replaceAll('(', '%28').replaceAll(')', '%29');
  return `[${text.replaceAll(/[[\]\\]/g, '\\$&')}](${address})`;
}
