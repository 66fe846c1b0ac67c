import { Service } from '@core/services/service';
import { randomId } from '@lib/text/random-id';
import { Clock } from '@platform/clock/clock';
import { Page } from '@platform/page/page';
import { Native } from '@platform/shell/native';
import { type DataArray, readTable } from './read-table';
import { writeCsv } from './write-csv';
import { type Sheet, writeWorkbook } from './write-workbook';

export interface ExportOptions {
  /** Also names the exported files. */
  title?: string;
  /** Further data for the export, as sheets of the workbook or as CSV files. The first row of each is its header. */
  additionalExportData?: readonly { title?: string; dataArray: DataArray }[];
  /** Puts the table's own sheet after all others. */
  showChildSheetsFirstInExport?: boolean;
}

/** Exports the first table within an element, as it is on the page. Any further tables are exported as its child tables. */
export class TableExporter extends Service {
  async exportCSV(container: Element, options: ExportOptions): Promise<void> {
    const table = container.querySelector('table');
    if (!table) return;

    // A phone shows a notice for each file that it saves, so it gets only the table's own.
    const additional = this.use(Native).isNativeApp ? [] : additionalSheets(options);
    const sheets = [{ name: options.title || 'data', data: readTable(table) }, ...additional];
    const time = this.use(Clock).now();

    for (const { name, data } of sheets) {
      await this.use(Page).download(writeCsv(data), fileName(name, time, 'csv'));
    }
  }

  async exportExcel(container: Element, options: ExportOptions): Promise<void> {
    const [table, ...childTables] = container.querySelectorAll('table');
    if (!table) return;

    const own = sheetOf(table);
    const others = [
      ...childTables.map((child, position) => sheetOf(child, `${position}-`)),
      ...additionalSheets(options),
    ];
    const workbook = await writeWorkbook(
      options.showChildSheetsFirstInExport ? [...others, own] : [own, ...others],
    );

    await this.use(Page).download(workbook, fileName(options.title || 'data', this.use(Clock).now(), 'xlsx'));
  }
}

function sheetOf(table: HTMLTableElement, prefix = ''): Sheet {
  // Without a title, the details of a row are named after that row.
  const row = table.closest<HTMLElement>('[data-details-of]');
  const name = table.dataset.exportTitle || row?.dataset.detailsOf || randomId();

  return { name: prefix + name, data: readTable(table) };
}

function additionalSheets({ additionalExportData = [] }: ExportOptions): Sheet[] {
  return additionalExportData
    .map(({ title, dataArray }, position) => ({ name: title || `data-${position}`, data: dataArray }))
    .filter(({ data }) => data.length > 0);
}

function fileName(title: string, time: Date, extension: string): string {
  return `table-${title}-${time.toISOString()}.${extension}`;
}
