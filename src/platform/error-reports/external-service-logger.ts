import { Service } from '@core/services/service';
import { ErrorReports } from './error-reports';

/** Keeps count of the calls to outside services, which are paid for. */
export class ExternalServiceLogger extends Service {
  log(serviceName: string, target: string, data?: unknown): void {
    this.use(ErrorReports).info(`EXTERNAL SERVICE: ${serviceName} to ${target}`, data);
  }
}
