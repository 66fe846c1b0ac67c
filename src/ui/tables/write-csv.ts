import type { CellValue, DataArray } from './read-table';

// Without this mark, spreadsheet programs read special letters wrongly.
const BYTE_ORDER_MARK = '\uFEFF';

// Some spreadsheets also take the full-width signs of East Asian keyboards.
const FORMULA_START = /^(\s*[=+\-@\uFF1D\uFF0B\uFF0D\uFF20]|[\t\r])/;
const DASH_OR_SIGNED_FIGURE = /^(-|[+-]\$?(\d[\d,]*(\.\d+)?|\.\d+)%?)$/;

export function writeCsv(rows: DataArray): Blob {
  const lines = rows.map((row) => `${row.map(fieldOf).join(',')}\r\n`);

  return new Blob([BYTE_ORDER_MARK, ...lines], { type: 'text/csv;charset=utf-8' });
}

function fieldOf(value: CellValue): string {
  if (typeof value === 'number') return String(value);

  // In many countries, a spreadsheet splits lines at semicolons, even between quotes. Some also split at tabs or line breaks. So
  // each part is checked.
  const text = asText(value).replaceAll(/(?<=[;\t\r\n])[^;\t\r\n]+/g, asText);

  return /[",;\t\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

/** Marks a cell as text if it begins like a formula. Anyone can name a job "=HYPERLINK(…)", and a spreadsheet would run it. */
function asText(cell: string): string {
  return FORMULA_START.test(cell) && !DASH_OR_SIGNED_FIGURE.test(cell.trim()) ? `'${cell}` : cell;
}
