// Written by `npm run tipos:base` from the migrations. Not to be edited.
import type { Clave, Forma, Tabla, Vista } from './formasDeLaBase';

export type Database = { public: Publico };
export type Relaciones = Publico['Tables'] & Publico['Views'];

type Publico = {
  Tables: {
    barcode_products: Tabla<
      {
        id: string;
        barcode: string;
        name: string;
        brand: string | null;
        image_url: string | null;
        category: string | null;
        default_price: number | null;
        created_at: string;
      },
      'barcode' | 'name',
      never,
      [
      ]
    >;
    bookings: Tabla<
      {
        id: string;
        company_id: string;
        table_id: string | null;
        client_name: string;
        party_size: number;
        booking_date: string;
        start_time: string;
        end_time: string | null;
        status: 'pending' | 'confirmed' | 'seated' | 'no_show' | 'cancelled';
        source: string;
        created_at: string;
      },
      'company_id' | 'client_name' | 'booking_date' | 'start_time',
      never,
      [
        Clave<'bookings_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'bookings_company_id_table_id_fkey', ['company_id', 'table_id'], 'restaurant_tables', ['company_id', 'id'], false>,
      ]
    >;
    certificates: Tabla<
      {
        id: string;
        company_id: string;
        subject: string | null;
        issuer: string | null;
        serial_number: string | null;
        valid_from: string | null;
        valid_until: string | null;
        format: string | null;
        is_active: boolean;
        verified: boolean;
        created_at: string;
        updated_at: string;
        nit: string | null;
      },
      'company_id',
      never,
      [
        Clave<'certificates_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    cierres_caja: Tabla<
      {
        id: string;
        company_id: string;
        location_id: string | null;
        fecha: string;
        tipo_documento: '02' | '97' | null;
        doc_del: string | null;
        doc_al: string | null;
        cantidad: number | null;
        venta_gravada: number;
        venta_exenta: number;
        venta_no_sujeta: number;
        efectivo: number;
        tarjeta: number;
        transferencia: number;
        digital: number | null;
        credito: number | null;
        desconocido: number | null;
        fondo_inicial: number;
        retiros: number;
        efectivo_contado: number | null;
        hasta: string | null;
        desfase: number;
        notas: string | null;
        cerrado_por: string | null;
        dte_event_id: string | null;
        environment: '00' | '01' | null;
        created_at: string;
      },
      'company_id' | 'fecha',
      never,
      [
        Clave<'cierres_caja_company_id_dte_event_id_fkey', ['company_id', 'dte_event_id'], 'dte_events', ['company_id', 'id'], false>,
        Clave<'cierres_caja_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'cierres_caja_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
    clients: Tabla<
      {
        id: string;
        company_id: string;
        name: string;
        commercial_name: string | null;
        email: string | null;
        phone: string | null;
        address: string | null;
        nit: string | null;
        nrc: string | null;
        cod_actividad: string | null;
        desc_actividad: string | null;
        department: string | null;
        municipality: string | null;
        distrito: string | null;
        is_grande_contribuyente: boolean;
        is_favorite: boolean;
        created_at: string;
      },
      'company_id' | 'name',
      never,
      [
        Clave<'clients_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    companies: Tabla<
      {
        id: string;
        owner_id: string;
        legal_name: string;
        commercial_name: string | null;
        nit: string;
        nrc: string | null;
        giro: string;
        giro_code: string;
        email: string | null;
        phone: string;
        department: string;
        municipality: string;
        address: string;
        active: boolean;
        created_at: string;
        updated_at: string;
        logo_url: string | null;
        tipo_establecimiento: '01' | '02' | '04' | '07';
        cod_establecimiento: string | null;
        cod_punto_venta: string | null;
        cod_establecimiento_mh: string | null;
        cod_punto_venta_mh: string | null;
        mh_username: string | null;
        mh_environment: '00' | '01' | null;
        mh_api_base_url: string | null;
        department_code: string;
        municipality_code: string;
        distrito_code: string | null;
        distrito_name: string | null;
        pdf_config: Forma<'companies.pdf_config'> | null;
        branding_config: Forma<'companies.branding_config'> | null;
        auto_send_email: boolean;
        email_template_config: Forma<'companies.email_template_config'> | null;
        fiscal_classification: 'normal' | 'gran_contribuyente' | 'agente_retencion' | null;
        fiscal_profile: 'solo_dte' | 'simplificada' | 'control_interno' | null;
        fiscal_capabilities: Forma<'companies.fiscal_capabilities'> | null;
        sector: 'general' | 'combustibles' | 'turismo' | 'armas' | 'bebidas_alcoholicas' | 'tabaco' | null;
        wompi_client_id: string | null;
        wompi_configured: boolean;
        wompi_is_productive: boolean;
        catalog_style: string | null;
        bank_name: string | null;
        bank_account_number: string | null;
        bank_account_holder: string | null;
        bank_transfer365_phone: string | null;
        has_mh_credentials: boolean;
        mh_password_encrypted_at: string | null;
        mh_token_expires_at: string | null;
        payments_enabled: boolean;
        cobros_enabled: boolean;
        cobros_terms_accepted_at: string | null;
        numeracion_respondida_en: string | null;
        numeracion_origen: 'heredada' | 'desde_cero' | null;
        dtes_total: number;
        dtes_this_month: number;
        propina_habilitada: boolean;
        propina_porcentajes: number[];
      },
      'owner_id' | 'legal_name' | 'nit' | 'giro' | 'giro_code' | 'phone' | 'department' | 'municipality' | 'address' | 'department_code' | 'municipality_code',
      'pdf_config' | 'branding_config' | 'email_template_config' | 'fiscal_capabilities',
      [
        Clave<'companies_owner_id_fkey', ['owner_id'], 'profiles', ['id'], true>,
      ]
    >;
    company_users: Tabla<
      {
        id: string;
        company_id: string;
        full_name: string;
        email: string | null;
        phone: string | null;
        dui: string | null;
        role: 'supervisor' | 'employee';
        can_cancel_dtes: boolean;
        can_manage_corte: boolean;
        assigned_locations: string[];
        is_active: boolean;
        user_id: string | null;
        avatar_url: string | null;
        department: string | null;
        afp_id: string | null;
        isss_id: string | null;
        hire_date: string | null;
        pay_type: 'monthly' | 'biweekly' | 'hourly';
        monthly_salary: number | null;
        hourly_rate: number | null;
        commission_mode: 'percent_sales' | 'percent_collected' | 'flat_per_invoice' | null;
        commission_rate: number | null;
        created_at: string;
      },
      'company_id' | 'full_name',
      never,
      [
        Clave<'company_users_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    consent_records: Tabla<
      {
        id: string;
        company_id: string;
        user_id: string;
        consent_type: string;
        tos_version: string;
        created_at: string;
      },
      'company_id' | 'user_id' | 'consent_type' | 'tos_version',
      never,
      [
        Clave<'consent_records_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    contingency_events: Tabla<
      {
        id: string;
        company_id: string;
        tipo_contingencia: number;
        motivo_contingencia: string | null;
        start_time: string;
        end_time: string | null;
        status: 'processed' | 'partial' | 'error' | null;
        sello_recibido_at: string | null;
        environment: '00' | '01' | null;
        created_at: string;
      },
      'company_id' | 'tipo_contingencia',
      never,
      [
        Clave<'contingency_events_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    correlative_authorizations: Tabla<
      {
        id: string;
        company_id: string;
        tipo_documento: '02' | '97';
        resolucion: string | null;
        serie: string | null;
        rango_desde: number;
        rango_hasta: number;
        siguiente: number;
        vigencia_hasta: string | null;
        is_active: boolean;
        created_at: string;
        autorizado_hasta: number | null;
      },
      'company_id' | 'tipo_documento' | 'rango_desde' | 'rango_hasta' | 'siguiente',
      never,
      [
        Clave<'correlative_authorizations_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    cortes_caja: Tabla<
      {
        id: string;
        company_id: string;
        location_id: string | null;
        cashier_id: string;
        cashier_name: string | null;
        opened_at: string;
        closed_at: string;
        efectivo: number;
        tarjeta: number;
        transferencia: number;
        ventas_total: number;
        retiros: number;
        efectivo_contado: number | null;
        cantidad: number;
        notas: string | null;
        fecha: string;
        fondo_inicial: number | null;
        created_at: string;
      },
      'company_id' | 'cashier_id' | 'opened_at' | 'closed_at',
      never,
      [
        Clave<'cortes_caja_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'cortes_caja_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
    cortes_z: Tabla<
      {
        id: string;
        company_id: string;
        location_id: string | null;
        caja: string | null;
        fecha: string;
        numero_z: number | null;
        doc_del: number;
        doc_al: number;
        cantidad: number;
        venta_gravada: number;
        venta_exenta: number;
        venta_no_sujeta: number;
        iva: number | null;
        total: number | null;
        base_gravada: number | null;
        gravada_es_bruta: boolean | null;
        veredicto: 'verificado' | 'revisar';
        origen: 'manual' | 'foto';
        notas: string | null;
        created_at: string;
      },
      'company_id' | 'fecha' | 'doc_del' | 'doc_al' | 'cantidad' | 'venta_gravada' | 'veredicto',
      never,
      [
        Clave<'cortes_z_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'cortes_z_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
    dte_events: Tabla<
      {
        id: string;
        company_id: string;
        dte_id: string | null;
        event_type: '17' | '18' | 'invalidacion' | 'contingencia';
        status: 'accepted' | 'rejected';
        event_code: string;
        event_json: Forma<'dte_events.event_json'> | null;
        seal: string | null;
        metadata: Forma<'dte_events.metadata'> | null;
        mh_response: Forma<'dte_events.mh_response'> | null;
        periodo: string | null;
        tipo_documento: '02' | '97' | null;
        environment: '00' | '01' | null;
        created_at: string;
      },
      'company_id' | 'event_type' | 'status' | 'event_code',
      'event_json' | 'metadata' | 'mh_response',
      [
        Clave<'dte_events_company_id_dte_id_fkey', ['company_id', 'dte_id'], 'dtes', ['company_id', 'id'], false>,
        Clave<'dte_events_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    dtes: Tabla<
      {
        id: string;
        company_id: string;
        venta_id: string;
        location_id: string | null;
        document_type: '01' | '03' | '04' | '05' | '06' | '07' | '08' | '09' | '11' | '14' | '15';
        status: 'draft' | 'transitorio' | 'rejected' | 'accepted' | 'cancelled' | 'pending' | 'signed' | 'error' | 'anulado' | 'contingencia';
        environment: '00' | '01' | null;
        control_number: string | null;
        generation_code: string | null;
        dte_json: Forma<'dtes.dte_json'> | null;
        solicitud: Forma<'dtes.solicitud'> | null;
        items: Forma<'dtes.items'> | null;
        subtotal: number;
        iva: number;
        total: number;
        retention_amount: number | null;
        client_name: string;
        client_nit: string | null;
        client_nrc: string | null;
        client_dui: string | null;
        client_phone: string | null;
        client_email: string | null;
        client_direccion: string | null;
        client_cod_actividad: string | null;
        client_desc_actividad: string | null;
        venta_tercero_nit: string | null;
        venta_tercero_nombre: string | null;
        emission_date: string | null;
        emission_time: string | null;
        signature: string | null;
        is_contingency: boolean;
        contingency_event_id: string | null;
        tipo_contingencia: number | null;
        transitorio_desde: string | null;
        mh_response: Forma<'dtes.mh_response'> | null;
        mh_responded_at: string | null;
        synced: boolean | null;
        mh_submitted_at: string | null;
        seal: string | null;
        total_in_words: string | null;
        created_by_user_id: string | null;
        token: string;
        pdf_url: string | null;
        json_url: string | null;
        email_sent_at: string | null;
        email_sent_to: string | null;
        whatsapp_sent_at: string | null;
        whatsapp_sent_to: string | null;
        invalidation_code: string | null;
        invalidation_date: string | null;
        invalidation_reason: string | null;
        enviando_desde: string | null;
        informado_en: string | null;
        created_at: string;
      },
      'company_id' | 'document_type',
      'dte_json' | 'solicitud' | 'items' | 'mh_response',
      [
        Clave<'dtes_company_id_contingency_event_id_fkey', ['company_id', 'contingency_event_id'], 'contingency_events', ['company_id', 'id'], false>,
        Clave<'dtes_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'dtes_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
    encargos: Tabla<
      {
        id: string;
        company_id: string;
        environment: '00' | '01' | null;
        total: number;
        venta: Forma<'encargos.venta'>;
        restos: string[];
        cerrado_en: string | null;
        created_at: string;
      },
      'company_id' | 'total' | 'venta',
      'venta',
      [
        Clave<'encargos_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    fsv_documentos: Tabla<
      {
        id: string;
        company_id: string;
        location_id: string | null;
        correlativo: number;
        serie: string | null;
        total: number;
        fecha_sv: string;
        token: string;
        documento: Forma<'fsv_documentos.documento'>;
        entregado_at: string | null;
        entregado_via: 'whatsapp' | 'correo' | 'otro' | null;
        entregado_a: string | null;
        anulado_at: string | null;
        anulado_motivo: string | null;
        eoe_event_id: string | null;
        correlative_authorization_id: string | null;
        solicitud_id: string | null;
        environment: '00' | '01' | null;
        created_at: string;
      },
      'company_id' | 'correlativo' | 'total' | 'fecha_sv' | 'documento',
      'documento',
      [
        Clave<'fsv_documentos_company_id_correlative_authorization_id_fkey', ['company_id', 'correlative_authorization_id'], 'correlative_authorizations', ['company_id', 'id'], false>,
        Clave<'fsv_documentos_company_id_eoe_event_id_fkey', ['company_id', 'eoe_event_id'], 'dte_events', ['company_id', 'id'], false>,
        Clave<'fsv_documentos_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'fsv_documentos_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
    locations: Tabla<
      {
        id: string;
        company_id: string;
        name: string;
        address: string;
        phone: string | null;
        code: string | null;
        is_active: boolean;
        is_main: boolean;
        tipo_establecimiento: '01' | '02' | '04' | '07';
        cod_establecimiento: string;
        cod_punto_venta: string;
        cod_establecimiento_mh: string | null;
        cod_punto_venta_mh: string | null;
        department: string;
        municipality: string;
        distrito_name: string;
        department_code: string;
        municipality_code: string;
        distrito_code: string;
        created_at: string;
      },
      'company_id' | 'name' | 'address' | 'tipo_establecimiento' | 'cod_establecimiento' | 'cod_punto_venta' | 'department' | 'municipality' | 'department_code' | 'municipality_code' | 'distrito_code',
      never,
      [
        Clave<'locations_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    merchant_fee_charges: Tabla<
      {
        id: string;
        company_id: string;
        period: string;
        volume: number;
        tx_count: number;
        fee_percent: number;
        fee_amount: number;
        status: string;
        created_at: string;
      },
      'company_id' | 'period' | 'status',
      never,
      [
        Clave<'merchant_fee_charges_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    mesa_cuentas: Tabla<
      {
        id: string;
        company_id: string;
        table_id: string;
        nombre: string;
        personas: number;
        propina_centavos: number;
        dte_id: string | null;
        cerrada_en: string | null;
        cerrada_por: string | null;
        motivo_cierre: 'todas_pagaron' | 'se_fue_sin_pagar' | 'cortesia' | 'error_del_mesero' | null;
        created_at: string;
        en_caja_por: string | null;
        en_caja_desde: string | null;
      },
      'company_id' | 'table_id' | 'nombre',
      never,
      [
        Clave<'mesa_cuentas_company_id_dte_id_fkey', ['company_id', 'dte_id'], 'dtes', ['company_id', 'id'], false>,
        Clave<'mesa_cuentas_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'mesa_cuentas_company_id_table_id_fkey', ['company_id', 'table_id'], 'restaurant_tables', ['company_id', 'id'], false>,
      ]
    >;
    mesa_lineas: Tabla<
      {
        id: string;
        company_id: string;
        table_id: string;
        cuenta_id: string | null;
        compartida_con: string[];
        product_id: string | null;
        descripcion: string;
        cantidad: number;
        precio_unitario_centavos: number;
        centavos: number;
        gravada: boolean;
        pedida_por: string | null;
        cerrada_en: string | null;
        created_at: string;
      },
      'company_id' | 'table_id' | 'descripcion' | 'precio_unitario_centavos',
      never,
      [
        Clave<'mesa_lineas_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'mesa_lineas_company_id_product_id_fkey', ['company_id', 'product_id'], 'products', ['company_id', 'id'], false>,
        Clave<'mesa_lineas_company_id_table_id_fkey', ['company_id', 'table_id'], 'restaurant_tables', ['company_id', 'id'], false>,
        Clave<'mesa_lineas_table_id_cuenta_id_fkey', ['table_id', 'cuenta_id'], 'mesa_cuentas', ['table_id', 'id'], false>,
      ]
    >;
    payment_intents: Tabla<
      {
        id: string;
        company_id: string;
        amount: number;
        status: 'pending' | 'paid' | 'declined' | 'cancelled' | 'expired';
        mode: 'cobro_only' | 'porcion_dividida' | 'cuenta_por_cobrar' | null;
        url_enlace: string | null;
        url_qr: string | null;
        referencia: string | null;
        wompi_authorization_code: string | null;
        wompi_tx_id: string | null;
        payer_email: string | null;
        correlativo: number | null;
        fsv_documento_id: string | null;
        dte_id: string | null;
        rail: 'enlace' | 'quickpay';
        descripcion: string;
        vence_en: string;
        receptor: Forma<'payment_intents.receptor'> | null;
        tipo_documento: '01' | '03';
        solicitud: Forma<'payment_intents.solicitud'> | null;
        venta_id: string | null;
        canal: string;
        simplificada: boolean;
        id_enlace: string | null;
        llaves_id: string | null;
        es_productivo: boolean | null;
        location_id: string | null;
        mesa_cuenta_id: string | null;
        created_by: string;
        reclamado_por: 'app' | 'backend' | null;
        reclamado_en: string | null;
        reclamado_sesion: string | null;
        atendido_en: string | null;
        environment: '00' | '01' | null;
        created_at: string;
        updated_at: string;
        mandado_en: string | null;
        consultar_en: string | null;
      },
      'company_id' | 'amount' | 'rail' | 'descripcion' | 'vence_en' | 'created_by',
      'receptor' | 'solicitud',
      [
        Clave<'payment_intents_company_id_dte_id_fkey', ['company_id', 'dte_id'], 'dtes', ['company_id', 'id'], false>,
        Clave<'payment_intents_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'payment_intents_company_id_fsv_documento_id_fkey', ['company_id', 'fsv_documento_id'], 'fsv_documentos', ['company_id', 'id'], false>,
        Clave<'payment_intents_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
    payments: Tabla<
      {
        id: string;
        company_id: string;
        location_id: string | null;
        amount: number;
        payment_method: string;
        payment_status: string;
        channel: string | null;
        dte_id: string | null;
        fsv_documento_id: string | null;
        correlativo: number | null;
        correlative_authorization_id: string | null;
        created_by: string | null;
        payment_date: string;
        notes: string | null;
        payer_email: string | null;
        payer_name: string | null;
        reference: string | null;
        wompi_transaction_id: string | null;
        wompi_authorization_code: string | null;
        wompi_link_id: string | null;
        wompi_link_url: string | null;
        wompi_qr_url: string | null;
        commission_fixed: number | null;
        commission_percentage: number | null;
        commission_total: number | null;
        commission_reported: number | null;
        environment: '00' | '01' | null;
        created_at: string;
        venta_id: string | null;
        devuelto_en: string | null;
      },
      'company_id' | 'amount' | 'payment_date',
      never,
      [
        Clave<'payments_company_id_correlative_authorization_id_fkey', ['company_id', 'correlative_authorization_id'], 'correlative_authorizations', ['company_id', 'id'], false>,
        Clave<'payments_company_id_dte_id_fkey', ['company_id', 'dte_id'], 'dtes', ['company_id', 'id'], false>,
        Clave<'payments_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'payments_company_id_fsv_documento_id_fkey', ['company_id', 'fsv_documento_id'], 'fsv_documentos', ['company_id', 'id'], false>,
        Clave<'payments_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
    payroll_items: Tabla<
      {
        id: string;
        company_id: string;
        payroll_period_id: string;
        user_id: string | null;
        employee_name: string | null;
        pay_type: string | null;
        monthly_salary: number | null;
        hourly_rate: number | null;
        regular_hours: number;
        overtime_hours: number;
        gross_salary: number;
        overtime_pay: number;
        aguinaldo: number;
        total_gross: number;
        isss_employee: number;
        isss_employer: number;
        afp_employee: number;
        afp_employer: number;
        isr_withheld: number;
        insaforp: number;
        net_pay: number;
        total_employer_cost: number;
        created_at: string;
      },
      'company_id' | 'payroll_period_id',
      never,
      [
        Clave<'payroll_items_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'payroll_items_company_id_payroll_period_id_fkey', ['company_id', 'payroll_period_id'], 'payroll_periods', ['company_id', 'id'], false>,
      ]
    >;
    payroll_periods: Tabla<
      {
        id: string;
        company_id: string;
        month: number;
        year: number;
        status: 'borrador' | 'aprobada' | 'cerrada';
        approved_at: string | null;
        compras_registered: boolean;
        total_gross: number;
        total_net: number;
        total_isss_employee: number;
        total_isss_employer: number;
        total_afp_employee: number;
        total_afp_employer: number;
        total_isr: number;
        total_insaforp: number;
        created_at: string;
      },
      'company_id' | 'month' | 'year',
      never,
      [
        Clave<'payroll_periods_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    preferencias_de_avisos: Tabla<
      {
        id: string;
        user_id: string;
        acceso_equipo: boolean;
        entrada_equipo: boolean;
        salida_equipo: boolean;
        actualizado: string;
        created_at: string;
      },
      'user_id',
      never,
      [
      ]
    >;
    product_categories: Tabla<
      {
        id: string;
        company_id: string;
        name: string;
        color: string;
        icon: string;
        sort_order: number;
        created_at: string;
      },
      'company_id' | 'name',
      never,
      [
        Clave<'product_categories_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    products: Tabla<
      {
        id: string;
        company_id: string;
        name: string;
        price: number;
        stock: number;
        description: string;
        sku: string;
        image_url: string;
        is_favorite: boolean;
        discount_active: boolean;
        discount_percent: number;
        type: 'B' | 'S' | null;
        tax_type: 'GRAVADO' | 'EXENTO' | 'NO_SUJETO' | null;
        category_id: string | null;
        tributos_especificos: Forma<'products.tributos_especificos'>;
        uni_medida: number;
        code: string | null;
        barcode: string | null;
        codigo: string | null;
        created_at: string;
        updated_at: string;
      },
      'company_id' | 'name' | 'price',
      'tributos_especificos',
      [
        Clave<'products_company_id_category_id_fkey', ['company_id', 'category_id'], 'product_categories', ['company_id', 'id'], false>,
        Clave<'products_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    profiles: Tabla<
      {
        id: string;
        phone: string;
        full_name: string | null;
        avatar_url: string | null;
        onboarding_completed: boolean;
        onboarding_step: 'company_info' | 'mh_credentials' | 'api_password_saved' | 'api_password_skipped' | 'completed' | 'complete';
        created_at: string;
        updated_at: string;
      },
      'id',
      never,
      [
      ]
    >;
    purchases: Tabla<
      {
        id: string;
        company_id: string;
        emission_date: string;
        total: number;
        iva: number;
        supplier_name: string | null;
        created_at: string;
      },
      'company_id' | 'emission_date',
      never,
      [
        Clave<'purchases_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    restaurant_tables: Tabla<
      {
        id: string;
        company_id: string;
        table_number: string;
        capacity: number;
        shape: 'square' | 'round' | 'rect';
        status: 'available' | 'reserved' | 'cleaning';
        section: string | null;
        position_x: number;
        position_y: number;
        width: number;
        height: number;
        is_active: boolean;
        created_at: string;
      },
      'company_id' | 'table_number',
      never,
      [
        Clave<'restaurant_tables_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    staff_schedules: Tabla<
      {
        id: string;
        company_id: string;
        user_id: string;
        day_of_week: number;
        start_time: string;
        end_time: string;
        is_active: boolean;
        created_at: string;
      },
      'company_id' | 'user_id' | 'day_of_week' | 'start_time' | 'end_time',
      never,
      [
        Clave<'staff_schedules_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
      ]
    >;
    time_entries: Tabla<
      {
        id: string;
        company_id: string;
        user_id: string;
        location_id: string | null;
        clock_in: string;
        clock_out: string | null;
        clock_in_lat: number | null;
        clock_in_lng: number | null;
        clock_out_lat: number | null;
        clock_out_lng: number | null;
        note: string | null;
        created_at: string;
      },
      'company_id' | 'user_id' | 'clock_in',
      never,
      [
        Clave<'company_users', [], 'company_users', [], false>,
        Clave<'time_entries_company_id_fkey', ['company_id'], 'companies', ['id'], false>,
        Clave<'time_entries_company_id_location_id_fkey', ['company_id', 'location_id'], 'locations', ['company_id', 'id'], false>,
      ]
    >;
  };
  Views: {
    companeros: Vista<
      {
        id: string | null;
        company_id: string | null;
        user_id: string | null;
        full_name: string | null;
        avatar_url: string | null;
        role: string | null;
        assigned_locations: string[] | null;
        is_active: boolean | null;
        created_at: string | null;
      },
      [
      ]
    >;
    fiscal_period_summary: Vista<
      {
        company_id: string | null;
        period_month: string | null;
        debito_fiscal: number | null;
        credito_fiscal: number | null;
        remanente_anterior: number | null;
        remanente_generado: number | null;
        iva_retenido: number | null;
      },
      [
      ]
    >;
  };
  Functions: {
    activar_rango: { Args: { p_id: string | null; p_company_id: string | null; p_tipo_documento: string | null; p_resolucion: string | null; p_desde: number | null; p_hasta: number | null }; Returns: string };
    anular_fsv: { Args: { p_fsv_id: string | null; p_motivo: string | null }; Returns: Forma<'anular_fsv'> };
    bajar_existencias: { Args: { p_dte_id: string | null }; Returns: undefined };
    buscar_documentos: { Args: { p_company_id: string | null; p_texto: string | null; p_cuantos: number | null; p_referibles?: string[] | null }; Returns: Relaciones['dtes']['Row'][] };
    cajas_abiertas: { Args: { p_company_id: string | null }; Returns: Forma<'cajas_abiertas'> };
    cerrar_cuenta_de_mesa: { Args: { p_cuenta_id: string | null }; Returns: Forma<'cerrar_cuenta_de_mesa'> };
    cerrar_emision_del_cobro: { Args: { p_intent_id: string | null; p_dte_id: string | null }; Returns: undefined };
    cerrar_sesion: { Args: { p_sesion: string | null }; Returns: boolean };
    cerrar_sesion_de_mi_equipo: { Args: { p_sesion: string | null }; Returns: boolean };
    cerrar_sesiones_anteriores_de_esta_instalacion: { Args: { p_instalacion: string | null }; Returns: undefined };
    cerrar_sesiones_de_mi_empleado: { Args: { p_empleado: string | null }; Returns: number };
    cierre_del_dia: { Args: { p_company_id: string | null; p_fecha: string | null; p_location_id?: string | null; p_por_local?: boolean | null }; Returns: { location_id: string; cantidad: number; venta_gravada: number; efectivo: number; tarjeta: number; transferencia: number; digital: number; credito: number; desconocido: number; fondo_inicial: number; retiros: number }[] };
    cierres_que_ceden: { Args: { p_company_id: string | null; p_fecha: string | null }; Returns: Forma<'cierres_que_ceden'> };
    cifras_de_la_contingencia: { Args: { p_event_id: string | null }; Returns: Forma<'cifras_de_la_contingencia'> };
    cobros_por_metodo: { Args: { p_company_id: string | null; p_start_date: string | null; p_end_date: string | null }; Returns: Forma<'cobros_por_metodo'> };
    conservar_mi_cuenta: { Args: never; Returns: boolean };
    decrement_stock: { Args: { p_product_id: string | null; p_quantity: number | null }; Returns: number };
    desglose_de_documentos: { Args: { p_company_id: string | null; p_start_date: string | null; p_end_date: string | null }; Returns: Forma<'desglose_de_documentos'> };
    dia_de_caja: { Args: { p_company_id: string | null; p_fecha: string | null; p_de_nuevo?: boolean | null }; Returns: Forma<'dia_de_caja'> };
    dias_con_ventas: { Args: { p_company_id: string | null; p_desde: string | null; p_hasta: string | null }; Returns: Forma<'dias_con_ventas'> };
    dinero_de_la_rechazada: { Args: { p_dte_id: string | null }; Returns: Forma<'dinero_de_la_rechazada'> };
    documentos_del_cliente: { Args: { p_company_id: string | null; p_nit: string | null; p_nrc: string | null }; Returns: Relaciones['dtes']['Row'][] };
    documentos_sin_transmitir: { Args: never; Returns: { id: string; document_type: string; control_number: string; total: number }[] };
    emitir_fsv: { Args: { p_company_id: string | null; p_total: number | null; p_documento: unknown | null; p_fecha_sv: string | null; p_location_id?: string | null; p_tipo_documento?: string | null; p_solicitud?: string | null; p_canal?: string | null }; Returns: Forma<'emitir_fsv'> };
    encargos_a_medias: { Args: { p_company_id: string | null; p_venta?: string | null }; Returns: Forma<'encargos_a_medias'> };
    estado_de_la_numeracion: { Args: { p_company_id: string | null }; Returns: Forma<'estado_de_la_numeracion'> };
    estado_de_las_ventas: { Args: { p_company_id: string | null; p_ventas: string[] | null }; Returns: Forma<'estado_de_las_ventas'> };
    expirar_cobros_vencidos: { Args: { p_company_id: string | null }; Returns: number };
    get_summary_stats: { Args: { p_company_id: string | null; p_start_date: string | null; p_end_date: string | null }; Returns: { total_revenue: number; total_invoices: number; avg_ticket_size: number; total_iva: number }[] };
    get_top_clients: { Args: { p_company_id: string | null; p_start_date: string | null; p_end_date: string | null; p_limit?: number | null }; Returns: { client_name: string; total_revenue: number; invoice_count: number }[] };
    guardar_planilla: { Args: { p_company_id: string | null; p_periodo: unknown | null; p_renglones: unknown | null }; Returns: string };
    hora_del_servidor: { Args: never; Returns: string };
    ingresos_por_dia: { Args: { p_company_id: string | null; p_start_date: string | null; p_end_date: string | null }; Returns: Forma<'ingresos_por_dia'> };
    jornadas_del_equipo: { Args: { p_company_id: string | null; p_start_date: string | null }; Returns: Forma<'jornadas_del_equipo'> };
    liberar_mesa: { Args: { p_table_id: string | null; p_cuentas: string[] | null; p_motivo?: string | null }; Returns: Forma<'liberar_mesa'> };
    llevar_cuenta_a_caja: { Args: { p_cuenta_id: string | null }; Returns: undefined };
    mandarme_un_aviso_de_prueba: { Args: never; Returns: boolean };
    marcar_devuelto: { Args: { p_pago_id: string | null; p_repetido?: boolean | null }; Returns: undefined };
    meses_sin_declarar: { Args: never; Returns: { mes: string; tipo: string }[] };
    mi_eliminacion: { Args: never; Returns: Forma<'mi_eliminacion'> };
    mis_invitaciones: { Args: never; Returns: { id: string; negocio: string; correo_del_dueno: string; rol: string }[] };
    mis_sesiones: { Args: never; Returns: { id: string; agente: string; ip: string; creada: string; ultima_vez: string; es_esta: boolean }[] };
    next_dte_number: { Args: { p_company_id: string | null; p_establecimiento?: string | null; p_para?: string | null }; Returns: string };
    numeros_del_rango: { Args: { p_rango: string | null }; Returns: Forma<'numeros_del_rango'> };
    numeros_emitidos: { Args: { p_company_id: string | null; p_ejercicio: number | null }; Returns: Forma<'numeros_emitidos'> };
    olvidar_este_aparato: { Args: { p_token: string | null }; Returns: undefined };
    pagos_por_devolver: { Args: { p_company_id: string | null }; Returns: Forma<'pagos_por_devolver'> };
    por_liquidar: { Args: { p_company_id: string | null; p_ambiente: string | null; p_nit: string | null }; Returns: Relaciones['dtes']['Row'][] };
    productos_y_tributos: { Args: { p_company_id: string | null; p_start_date: string | null; p_end_date: string | null }; Returns: Forma<'productos_y_tributos'> };
    quitar_rango: { Args: { p_rango: string | null }; Returns: undefined };
    rechazar_invitaciones: { Args: { p_invitaciones: string[] | null }; Returns: undefined };
    reclamar_emision: { Args: { p_dte_id: string | null; p_aparato: string | null }; Returns: boolean };
    reclamar_emision_del_cobro: { Args: { p_intent_id: string | null; p_quien?: string | null }; Returns: Forma<'reclamar_emision_del_cobro'> };
    registrar_aparato_para_avisos: { Args: { p_token: string | null; p_plataforma: string | null; p_empresa?: string | null }; Returns: undefined };
    resumen_de_clientes: { Args: { p_company_id: string | null }; Returns: Forma<'resumen_de_clientes'> };
    revisar_sesion: { Args: never; Returns: undefined };
    sesiones_de_mi_equipo: { Args: never; Returns: { empleado: string; nombre: string; rol: string; activo: boolean; sesion: string; agente: string; creada: string; ultima_vez: string }[] };
    soltar_cuenta_de_mesa: { Args: { p_cuenta_id: string | null; p_ajena?: boolean | null }; Returns: undefined };
    soltar_emision: { Args: { p_dte_id: string | null; p_aparato: string | null }; Returns: undefined };
    soltar_emision_del_cobro: { Args: { p_intent_id: string | null }; Returns: undefined };
    ventas_de_mi_turno: { Args: { p_company_id: string | null; p_desde: string | null; p_hasta: string | null }; Returns: Forma<'ventas_de_mi_turno'> };
    ventas_del_dia: { Args: { p_company_id: string | null; p_fecha: string | null }; Returns: Forma<'ventas_del_dia'> };
    ya_acreditado: { Args: { p_company_id: string | null; p_ambiente: string | null; p_codigo: string | null; p_salvo: string | null }; Returns: number };
  };
};
