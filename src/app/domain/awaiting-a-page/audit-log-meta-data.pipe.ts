/*
 * Turns the metadata of an onboarding entry into a short text that depends on the entry's subType,
 * and gives 'NA' for whatever it can't summarise.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { AuditLog, AuditLogSubTypeEnum, AuditLogTypeEnum } from '@app/domain/audit/audit';
import { parseJson } from '@app/core/helpers/parse.json';

/** Summarises an onboarding entry of the audit log in one line. */
@Pipe({ name: 'auditlogmetadata' })
export class AuditLogMetaDataPipe implements PipeTransform {
  transform(log: Partial<AuditLog> | null | undefined): string {
    const { type, subType, metadata } = log ?? {};
    if (!metadata || type !== AuditLogTypeEnum.ONBOARDING) return 'NA';
    switch (subType) {
      case AuditLogSubTypeEnum.CHANGE_EMAIL:
        return describeChange(metadata);
      case AuditLogSubTypeEnum.REJECT_PROFILE:
      case AuditLogSubTypeEnum.DELETE_KYC_DOCUMENT:
        return `Reason: ${metadata}`;
      default:
        return 'NA';
    }
  }
}

/**
 * An old value a and new value b give 'Updated from a to b'. Without the old one it's 'Updated to
 * b', and without the new one 'Updated from a to null'.
 */
function describeChange(metadata: string): string {
  const { previousData: before, updatedData: after } = parseJson(metadata) ?? {};
  if (before) return `Updated from ${before} to ${after || null}`;
  return after ? `Updated to ${after}` : 'NA';
}
