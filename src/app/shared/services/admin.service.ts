import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { AdminRecord } from '@app/store/admin/admin.state';
import type { RolePermission } from '@app/store/client-team/client.team.permissions';
import { environment } from '@env';
import { endpoint, endpoints } from '../data/endpoints';
import type { EmailTemplate } from '../models/template';
import { backEndClient, withCode } from '../utilities/back.end.client';

/** An e-mail that has been sent and recorded. */
interface MessageAnswer {
  message: AdminRecord;
}

type Id = number | string;

const { messages } = endpoints;

/** The back-office operations that the client area shares. */
@Service()
export class AdminService {
  private readonly api = backEndClient(environment.apiUrl);

  getCompanyPermissions(companyId: number): Observable<{ rolePermissions: RolePermission[] }> {
    return this.api.get(endpoint(endpoints.companies.permissions, { companyId }));
  }

  /** The report is mailed later. */
  getReport({ format, ...report }: { format: { value: string }; otp?: string }): Promise<unknown> {
    return firstValueFrom(this.api.post('/admin/getReport', { ...report, format: format.value }, withCode(report.otp)));
  }

  getEmailTemplates(): Observable<{ templates: EmailTemplate[] }> {
    return this.api.get(messages.templates);
  }

  /** `attachments` are the storage keys of uploaded files; `from` names a sender of `senders`. */
  sendUserMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
    from: string,
  ): Observable<MessageAnswer> {
    return this.api.post(endpoint(messages.toUser, { id }), { subject, message, attachments, from });
  }

  sendOrderMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
  ): Observable<MessageAnswer> {
    return this.api.post(endpoint(messages.aboutOrder, { id }), { subject, message, attachments });
  }

  /** About a transfer request. */
  sendRequestMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
  ): Observable<MessageAnswer> {
    return this.api.post(endpoint(messages.aboutRequest, { id }), { subject, message, attachments });
  }
}
