import { Service } from '@core/services/service';
import { randomId } from '@lib/text/random-id';
import { Clock } from '@platform/clock/clock';
import { Page } from '@platform/page/page';
import { readTable } from './read-table';
import { writeCsv } from './write-csv';
import { type Sheet, writeWorkbook } from './write-workbook';

export interface ExportOptions {
  /** Also names the exported files. */
  title?: string;
}

/** Exports the first table within an element, as it is on the page. Any further tables are exported as its child tables. */
export class TableExporter extends Service {
  async exportCSV(container: Element, options: ExportOptions): Promise<void> {
    const table = container.querySelector('table');
    if (!table) return;

    await this.#download(writeCsv(readTable(table)), options, 'csv');
  }

  async exportExcel(container: Element, options: ExportOptions): Promise<void> {
    const [table, ...childTables] = container.querySelectorAll('table');
    if (!table) return;

    const children = childTables.map((child, position) => sheetOf(child, `${position}-`));
    await this.#download(await writeWorkbook([sheetOf(table), ...children]), options, 'xlsx');
  }

  async #download(content: Blob, { title }: ExportOptions, extension: string): Promise<void> {
    const time = this.use(Clock).now().toISOString();
    await this.use(Page).download(content, `table-${title || 'data'}-${time}.${extension}`);
  }
}

function sheetOf(table: HTMLTableElement, prefix = ''): Sheet {
  return { name: prefix + (table.dataset.exportTitle || randomId()), data: readTable(table) };
}
