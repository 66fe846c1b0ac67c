import type { DataArray } from './read-table';

export interface Sheet {
  name: string;
  data: DataArray;
}

const NAME_LENGTH = 28;

/** Writes an Excel file. Texts are marked as texts, so none of them becomes a formula. */
export async function writeWorkbook(sheets: readonly Sheet[]): Promise<Blob> {
  const { default: writeXlsxFile } = await import('write-excel-file/universal');
  const takenNames = new Set<string>();

  return writeXlsxFile(
    sheets.map(({ name, data }) => ({
      sheet: claimName(name, takenNames),
      data: data.map((row) => [...row]),
    })),
  ).toBlob();
}

/** Returns a name that no other sheet has. A workbook with two sheets of the same name does not open. */
function claimName(wanted: string, takenNames: Set<string>): string {
  const base = wanted.slice(0, NAME_LENGTH).replaceAll(/[^a-zA-Z0-9-]/g, '_');

  let name = base;
  for (let count = 2; takenNames.has(name.toLowerCase()); count += 1) name = `${base}-${count}`;

  takenNames.add(name.toLowerCase());
  return name;
}
